import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { BuyoutGiftData } from './buyout-gift-data';
import { isVoucherLeft } from './daily-voucher-view';

const {
  buyoutGift: BUYOUT_GIFTS,
  buyoutGift1: MORE_BUYOUT_GIFTS,
  dality_voucher: VOUCHER,
  dicount_tips: DISCOUNT,
} = FunctionOpenId;

const openGifts = () => void sysData.sysFuncOpen.goHomeEnter3View(BUYOUT_GIFTS);

export default feature({
  player: { buyoutGiftData: BuyoutGiftData },
  dots: {
    [BUYOUT_GIFTS]: () => playerData.buyoutGiftData.checkBuyoutGiftRed(),
    [DISCOUNT]: () => true,
    [VOUCHER]: isVoucherLeft,
  },
  opens: {
    [BUYOUT_GIFTS]: openGifts,
    [MORE_BUYOUT_GIFTS]: openGifts,
    [DISCOUNT]: () =>
      viewManage.shortLoad('view/discountTipsView', view => {
        view.init();
        view.show();
      }),
    [VOUCHER]: () =>
      viewManage.shortLoad('view/shop_offers/daily_voucher', view => {
        view.init();
        view.show();
      }),
  },
});
