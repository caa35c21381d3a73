// Offers of the shop with buttons of their own. On the screen: 专享特惠, 每日代金券.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { isLeftInShop } from '#ui/common/shop/shop-rules';
import { viewManage } from '#ui/views/view-manage';
import { BuyoutGiftData } from './buyout-gift-data';
import { isVoucherLeft } from './daily-voucher-view';
import { GIFT } from './discount-tips-view';

/**
 * Dots and entrances are given as functions, so the state of the shop is read when they are asked
 * and no copy is kept here.
 */
export default feature({
  player: { buyoutGiftData: BuyoutGiftData },
  dots: {
    [Functions.BUYOUT_GIFT]: () => playerData.buyoutGiftData.checkBuyoutGiftRed(),
    // The dot needs no condition of its own: the entrance that carries it is shown only while the
    // gift is left.
    [Functions.SPECIAL_OFFER]: () => true,
    [Functions.DAILY_VOUCHER]: isVoucherLeft,
  },
  entrances: { [Functions.SPECIAL_OFFER]: { isShown: () => isLeftInShop(GIFT) } },
  opens: {
    [Functions.BUYOUT_GIFT]: 'buyoutGiftView',
    // A second function with the same page: it is passed on to the first, so the page is named in
    // one place.
    [Functions.SECOND_BUYOUT_GIFT]: () => sysData.sysFuncOpen.goHome(Functions.BUYOUT_GIFT),
    // The view draws nothing on its own when loaded, so it has to be filled here.
    [Functions.SPECIAL_OFFER]: () => viewManage.open('view/discountTipsView', view => view.init()),
    [Functions.DAILY_VOUCHER]: () => viewManage.open('view/shop_offers/daily_voucher', view => view.init()),
  },
});
