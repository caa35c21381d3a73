import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { BuyoutGiftData } from './buyout-gift-data';
import { isVoucherLeft } from './daily-voucher-view';

const openGifts = () => void sysData.sysFuncOpen.goHomeEnter3View(Functions.BUYOUT_GIFT);

export default feature({
  player: { buyoutGiftData: BuyoutGiftData },
  dots: {
    [Functions.BUYOUT_GIFT]: () => playerData.buyoutGiftData.checkBuyoutGiftRed(),
    [Functions.SPECIAL_OFFER]: () => true,
    [Functions.DAILY_VOUCHER]: isVoucherLeft,
  },
  opens: {
    [Functions.BUYOUT_GIFT]: openGifts,
    [Functions.SECOND_BUYOUT_GIFT]: openGifts,
    [Functions.SPECIAL_OFFER]: () =>
      viewManage.shortLoad('view/discountTipsView', view => {
        view.init();
        view.show();
      }),
    [Functions.DAILY_VOUCHER]: () =>
      viewManage.shortLoad('view/shop_offers/daily_voucher', view => {
        view.init();
        view.show();
      }),
  },
});
