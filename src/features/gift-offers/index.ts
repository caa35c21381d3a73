// Gifts for the first payment or for a short time. On the screen: 首充, 限时礼包, 直购礼包; in messages: shouchong, xianshi, zhigou.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { viewManage } from '#ui/views/view-manage';
import { entrances } from './entrances';
import { checkFirstRechargeExRed, checkFirstRechargeRed } from './first-charge/claims';
import { takeGift, takeOffers } from './news';
import { openCharge, openPacks, sideButtons } from './side-buttons';

/**
 * Types only: the functions behind these names are those under `lends`, so a rename has to be made
 * in both places.
 */
declare module '#state/player-data' {
  interface PlayerData {
    checkFirstRechargeRed(): boolean;
    checkFirstRechargeExRed(): boolean;
  }
}

/**
 * The pack view compares the index with the place of the pack it shows, so it has to be the
 * position that the removed pack had before it went.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    ActivityGiftPackViewClose: [];
    ActivityGiftPackViewRefresh: [removedIndex: number];
  }
}

export default feature({
  lends: { checkFirstRechargeRed, checkFirstRechargeExRed },
  entrances,
  sideButtons,
  dots: {
    [Functions.FIRST_CHARGE]: checkFirstRechargeRed,
    [Functions.ADVANCED_FIRST_CHARGE]: checkFirstRechargeExRed,
  },
  opens: {
    [Functions.FIRST_CHARGE]: openCharge(false),
    [Functions.ADVANCED_FIRST_CHARGE]: openCharge(true),
    [Functions.LIMITED_OFFERS]: openPacks(false),
    [Functions.LARGE_OFFERS]: openPacks(true),
    // Needs no set-up after opening, since this view draws itself when it loads.
    [Functions.DIRECT_GIFTS]: () => viewManage.open('view/gift_offers/special_sale'),
  },
  goods: { [rechargeType.xianshi]: takeGift },
  pushes: { onGiftOffers: takeOffers },
  // Day states depend on the clock as well as on the record, so an open first charge may need a
  // redraw though no news came.
  returned: () => overallEventTarget.emit('ActivityShouChongRefresh'),
});
