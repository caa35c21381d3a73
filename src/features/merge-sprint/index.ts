// An activity after servers have merged: tasks day by day. On the screen: 合服冲刺.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { groupBy } from '#state/utils';
import type { SprintGift, SprintMilestone, SprintRecord, SprintTask } from './rows';
import { ActivityMSSprintData } from './sprint-data';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.TASK_ROUND_ACTIVITY]: SprintRecord;
  }
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    activityGeneric38TaskGroupMap: ReadonlyMap<number, readonly SprintTask[]>;
    activityGeneric38GiftGroupMap: ReadonlyMap<number, readonly SprintGift[]>;
    getMSSprintCurrGroupDayRange(group: number): { minDay: number; maxDay: number };
    /** Milestones, the one for the fewest tasks first. */
    getMSSprintRangeTaskInfo(group: number): SprintMilestone[];
  }
}

export default feature({
  player: { actMSSprintData: ActivityMSSprintData },
  activities: {
    [ACTIVITY_MODE_TYPE.TASK_ROUND_ACTIVITY]: {
      page: 'view/activityMergeServersSprint',
      // Empty maps mean that nothing has been taken: a lookup by id finds undefined, which the
      // checks treat as not taken.
      blank: () => ({ taskReward: {}, buyRecord: {}, taskAll: {} }),
      begin: fetchRecord,
      // Without a record the answer is falsy before a check runs. Otherwise one waiting task, free
      // gift or milestone is enough.
      isRed({ actId }, record) {
        const data = playerData.actMSSprintData;
        return (
          record &&
          (data.checkMSSprintTaskRed(actId) ||
            data.checkMSSprintGiftRed(actId) ||
            data.checkMSSprintTotalTaskRed(actId))
        );
      },
      // A table that is absent counts as empty, so the lookups below find no rows instead of
      // failing.
      tables({
        activityGeneric38TaskRef: tasks = [],
        activityGeneric38GiftRef: gifts = [],
        activityGeneric38AllTaskRef: milestones = [],
      }) {
        return {
          activityGeneric38TaskGroupMap: groupBy(tasks, ({ group }) => group),
          activityGeneric38GiftGroupMap: groupBy(gifts, ({ group }) => group),
          // Tasks and gifts count together: rows of types 1 to 5 give minDay 1 and maxDay 5. For a
          // group without rows Math.min gives Infinity and Math.max -Infinity, from which the page
          // makes an empty list of days.
          getMSSprintCurrGroupDayRange(group) {
            const days = [...tasks, ...gifts].filter(row => row.group === group).map(({ type }) => type);
            return { minDay: Math.min(...days), maxDay: Math.max(...days) };
          },
          // The filter keeps the order of the table, so the fewest tasks come first as long as the
          // rows are written that way.
          getMSSprintRangeTaskInfo: group => milestones.filter(row => row.group === group),
        };
      },
    },
  },
});
