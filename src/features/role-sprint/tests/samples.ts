/*
 * Fills the gift page with sample state before showing it: the activity ends one second short of
 * six days from now, gift 1 is taken, and 42 and 60 players have gifts 11 and 12.
 */
import { runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivitySailView } from '#features/role-sprint/activity-sail-view';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

const SAIL = 1_100_001;

export default {
  'view/activitySailView': (view: ActivitySailView) => {
    runActivity(SAIL);
    const { actSailData } = playerData;
    Object.assign(actSailData, { endTime: getSecond() + 6 * DAY - 1, rewardRecord: [1] });
    actSailData.updateData(SAIL, { 11: 42, 12: 60 });
    view.show();
  },
} satisfies Samples;
