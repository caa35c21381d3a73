/*
 * Opens three offer views on made-up state, so that they can be looked at without earning the
 * offers. Each sample fills the player's state before it shows the view.
 */
import type { Samples } from '#debug/samples';
import type { ActivityFirstCharge } from '#features/gift-offers/first-charge/activity-first-charge';
import type { ActivityGiftPack } from '#features/gift-offers/packs/activity-gift-pack';
import type { ActivitySpecialSaleView } from '#features/gift-offers/packs/activity-special-sale-view';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

export default {
  'view/activityFirstCharge': (view: ActivityFirstCharge) => {
    // Id, start, paid mark, then the claimed days: here paid, with day 1 taken.
    playerData.role._roleData.shouchong = [10_001, getSecond() - 100, 1, 1];
    void view.show();
    view.refreshShouChong();
  },
  'view/activityGiftPack': (view: ActivityGiftPack) => {
    playerData.xianshi = [20_101, 36_001, 20_104].map(id => [id, getSecond()]);
    // Chooses the middle pack, 36_001.
    view.idx = 1;
    void view.show();
  },
  'view/gift_offers/special_sale': (view: ActivitySpecialSaleView) => {
    playerData.zhigou = [[30_001, getSecond()]];
    void view.show();
  },
} satisfies Samples;
