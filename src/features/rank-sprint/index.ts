// An activity: a ranking for what players have raised in some days. On the screen: 冲榜活动.

import { fetchRecord } from '#features/activities/records';
import { groupOf } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { ActivityRankPromoteData, runningSprints } from './activity-rank-promote-data';
import type { SprintRecord } from './rows';
import { SprintDots } from './sprint-dots';
import { SysActivityRankPromote } from './sys-activity-rank-promote';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.RANK]: SprintRecord;
  }
}

/**
 * The dot of the entrance and that of a single activity both go through here, so they follow the
 * same test.
 */
const isRed = (groupId: number, actId: number) => playerData.actRankPromote.redActivityById(groupId, actId);

/** 0 while none runs. */
function firstEnd(): number {
  // `Math.min` of nothing is Infinity, hence the check of the length before it. With ends at 500
  // and 300 the entrance is told 300.
  const ends = runningSprints().map(({ endTime }) => endTime);
  return ends.length > 0 ? Math.min(...ends) : 0;
}

/** A gift for nothing waits in one of the sprints. */
function tellGift(): void {
  // `cid` is used only when `red` is set; the dot itself is told 0.1 seconds later.
  const { red, cid } = playerData.actRankPromote.getFirstOpenWefareRed();
  if (red) viewManage.scheduleOnce(() => tellActivityRed(cid, true), 0.1);
}

export default feature({
  player: { actRankPromote: ActivityRankPromoteData },
  tables: { sysActRankPromote: SysActivityRankPromote },
  dots: {
    // One red sprint among those that run is enough, and the search stops there.
    [Functions.RANK_SPRINT]: () =>
      runningSprints().some(({ group, activity }) => isRed(group.id, activity.id)),
  },
  entrances: { [Functions.RANK_SPRINT]: { endsAt: firstEnd } },
  atHome: { rankSprint: tellGift },
  onHome: [SprintDots],
  activities: {
    [ACTIVITY_MODE_TYPE.RANK]: {
      view: 'view/activityRankPromoteView',
      // Rounds count from 1, and `tasksOfRound` relies on it. Each call makes its own array and
      // object, so no two records share them.
      blank: () => ({ round: 1, condition: 0, taskGets: [], giftTimes: {} }),
      begin: fetchRecord,
      // Without a record there is nothing to judge, and the falsy record itself is the answer.
      isRed: ({ actId }, record) => record && isRed(groupOf(actId), actId),
      counts(groupId) {
        // A group that the tables don't have gives undefined instead of something to count.
        const group = sysData.sysActRankPromote.getGroupConfById(groupId);
        return group && { rank: group.rank, itemId: group.iterm1 };
      },
    },
  },
});
