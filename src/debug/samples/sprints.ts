/*
 * Makes sprint activities appear to be running and opens their shop, overview, ranking and sail
 * views. The shared helper enters an activity into three maps of the activity data, and the
 * samples add progress on top before the view is shown or initialised. The exchange shop needs no
 * running activity, only items, a purchase count and a shop type.
 */
import type { ActivityChongbanShop } from '#features/exchange-shop/exchange-shop';
import type { ActivityRankPromoteView } from '#features/rank-sprint/activity-rank-promote-view';
import type { ActivitySailView } from '#features/role-sprint/activity-sail-view';
import { DAY } from '#startup/game-calendar';
import type { Activity } from '#state/activities';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import type { ViewObject } from '#ui/views/view-object';
import { own } from '../sample-data';
import type { Samples } from '../samples';

const SKILLS = 400_001;
const PETS = 400_002;
const SAIL = 1_100_001;

/** Lets an activity run, though the server does not know of it. */
function run(actId: number, days: number): void {
  // The three maps are keyed by the same id and must agree: the full record in one, its start and
  // end times in the others.
  const { activityMap, activityOpenTimeMap, activityTimeMap } = playerData.activityData;
  const openTime = getSecond() - DAY;
  // The end falls one second short of a whole number of days from now. With days = 2 and a start
  // one day ago, the activity spans three days less a second.
  const endTime = getSecond() + days * DAY - 1;
  // The type is taken from the configuration, so an id without a configuration fails here, before
  // any map is changed.
  const { modelId: actType } = sysData.sysActivity.activityConfigs.get(actId)!;
  const activity: Activity = {
    actId,
    actType,
    openTime,
    endTime,
    closeTime: endTime,
    cycleTime: 0,
    redPoint: 0,
  };
  activityMap.set(actId, activity);
  activityOpenTimeMap.set(actId, openTime);
  activityTimeMap.set(actId, endTime);
}

function runSprints(): void {
  run(SKILLS, 2);
  run(PETS, 3);
  // Only the skill sprint receives progress; the pet sprint is running but is given none here.
  playerData.actRankPromote.setActMsgVo(
    SKILLS,
    2,
    165,
    [100_511, 100_512, 100_513, 100_514, 100_510, 100_521],
    {
      100590: 1,
      100591: 2,
    },
  );
}

export default {
  'view/activityChongbanShopView': (view: ActivityChongbanShop) => {
    // The computed key takes the currency's id from the enum, beside a plain item id.
    own({ [ItemIdStatic.ItemChongbanId]: 1240, 1046: 3 });
    playerData.shop.onShopBuyAll(14_002, 10);
    view.shopType = _ShopType.SPRINT;
  },
  'view/activityChongbanView': (view: ViewObject) => {
    runSprints();
    view.show();
  },
  'view/activityRankPromoteView': (view: ActivityRankPromoteView) => {
    runSprints();
    view.init(SKILLS);
  },
  'view/activitySailView': (view: ActivitySailView) => {
    run(SAIL, 6);
    const { actSailData } = playerData;
    // Uses the same formula and the same 6 days as the run call above, so the two end times agree.
    // Object.assign changes the existing object, so others holding it see the new values.
    Object.assign(actSailData, { endTime: getSecond() + 6 * DAY - 1, rewardRecord: [1] });
    actSailData.updateData(SAIL, { 11: 42, 12: 60 });
    view.show();
  },
} satisfies Samples;
