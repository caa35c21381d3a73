/*
 * Puts offer data into the player's state and then shows the offer view that belongs to it.
 * Handlers that need data write it before calling show. Most do not wait for show to finish, so a
 * refresh that follows it runs while showing may still be under way. Nothing is restored
 * afterwards, so values set by one sample remain for the next.
 */
import type { ActivityDailyDeal } from '#features/daily-deals/activity-daily-deal';
import type { ActivityNewDailtyDeal } from '#features/daily-deals/activity-new-dailty-deal';
import type { ActivityFirstCharge } from '#features/gift-offers/first-charge/activity-first-charge';
import type { ActivityGiftPack } from '#features/gift-offers/packs/activity-gift-pack';
import type { ActivitySpecialSaleView } from '#features/gift-offers/packs/activity-special-sale-view';
import type { ActivityGrowthPathView } from '#features/growth-path/growth-path-view';
import type { ActivityPeakGiftView } from '#features/peak-gifts/activity-peak-gift-view';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getSecond } from '#state/server-time';
import type { Samples } from '../samples';

/**
 * A function rather than a constant, so the role data is read when a sample opens and not when the
 * module loads.
 */
const role = () => playerData.role._roleData;

function startPath(): void {
  // Names the two state numbers used in the pack table: 1 for done, 2 for claimed.
  const [done, claimed] = [1, 2];
  playerData.chongchiGiftPack = { 24011: claimed, 24012: done, 24013: claimed };
  // Claimed entries carry -1 here, while 24012 is done with a progress of 12. 24014 has progress 1
  // but no entry in the pack table, which gives the path a step that is neither done nor claimed.
  playerData.taskProgress = { 24011: -1, 24012: 12, 24013: -1, 24014: 1 };
  playerData.chongchiRewards = [];
}

export default {
  'view/activityFirstCharge': (view: ActivityFirstCharge) => {
    // The second element is a time in seconds, set 100 seconds into the past.
    role().shouchong = [10_001, getSecond() - 100, 1, 1];
    void view.show();
    view.refreshShouChong();
  },
  'view/activityGiftPack': (view: ActivityGiftPack) => {
    // Each id becomes a pair with the current second, such as [20101, now]. The order of the ids
    // is the order of the packs in the list.
    playerData.xianshi = [20_101, 36_001, 20_104].map(id => [id, getSecond()]);
    // Set before show, so the chosen index is already there when the view first draws.
    view.idx = 1;
    void view.show();
  },
  'view/gift_offers/special_sale': (view: ActivitySpecialSaleView) => {
    playerData.zhigou = [[30_001, getSecond()]];
    void view.show();
  },
  'view/activityGrowthPath': (view: ActivityGrowthPathView) => {
    startPath();
    void view.show();
  },
  'view/activityGrowthPathKaiFu': (view: ActivityGrowthPathView) => {
    startPath();
    void view.show();
  },
  'view/activityGrowthPathGift': (view: ActivityGrowthPathView) => {
    playerData.kaifuGiftPack = { 101: 1, 102: 1 };
    void view.show();
  },
  'view/activityDailyDeal': (view: ActivityDailyDeal) => void view.show(),
  'view/daily_deals/bargain': (view: ActivityNewDailtyDeal) => {
    view.init();
    view.show();
  },
  'view/peak_gifts/peak_gifts': (view: ActivityPeakGiftView) => {
    // Of the six entries only the first is 1; the others are written out as 0 rather than left
    // absent.
    role().dianfeng = { 19001: 1, 19002: 0, 19003: 0, 19004: 0, 19005: 0, 19006: 0 };
    // The counter is set to a moment 40,000 seconds ahead, a little over 11 hours.
    playerData.cycle.updateData(CycleOperType.Reset_time_Day0, getSecond() + 40_000);
    void view.show();
  },
} satisfies Samples;
