/*
 * Shows the rebate view with made-up progress: three days and a sum of 98, with index 1 taken on
 * both tabs.
 */
import type { Samples } from '#debug/samples';
import type { ActivityConsumeView } from '#features/consume-rebate/activity-consume-view';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

const CONSUME = 100_001;

export default {
  'view/activityConsume': (view: ActivityConsumeView) => {
    // Record and end time are stored before the view is given the id they belong to.
    playerData.actAlchemyData[CONSUME] = { gapday: 3, taskday: [1], recharge: 98, taskrecharge: [1] };
    playerData.activityData.activityTimeMap.set(CONSUME, getSecond() + 300_000);
    view.init(CONSUME);
    void view.show();
  },
} satisfies Samples;
