/*
 * Shows the three offers with states set by hand. The counts of purchases are put in before init
 * runs, because the views read them while drawing.
 */
import type { Samples } from '#debug/samples';
import type { BuyoutGiftView } from '#features/shop-offers/buyout-gift-view';
import type { DailyVoucherView } from '#features/shop-offers/daily-voucher-view';
import type { DiscountTipsView } from '#features/shop-offers/discount-tips-view';
import { playerData } from '#state/player-data';

export default {
  'view/buyoutGiftView': (page: BuyoutGiftView) => {
    // Totals move the chain and its bar along; the entry in buyLimit counts against the quota of
    // 44103.
    playerData.shop.replaceAll({ buyTotal: { 44101: 7, 44103: 2 }, buyLimit: { 44103: 1 } });
    page.show();
    page.init();
  },
  'view/discountTipsView': (view: DiscountTipsView) => {
    view.init();
    view.show();
  },
  'view/shop_offers/daily_voucher': (view: DailyVoucherView) => {
    // One voucher has been taken, so the grey button and the countdown can be seen.
    playerData.shop.replaceAll({ buyLimit: { 460001: 1 } });
    view.init();
    view.show();
  },
} satisfies Samples;
