// An activity: tasks that are new each day. On the screen: 每日任务.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { TaskState } from '#state/task-progress';
import { claimKey, type DailyTaskRecord, type DayTasksRow } from './day-tasks';
import { progressIn, tasksOfToday } from './tasks-of-today';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.DAILY_TASK]: DailyTaskRecord;
  }
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    /** By group and day as the text `[1,2]`. */
    getActivityGenericDailyTaskRefByKey(key: string): DayTasksRow | undefined;
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.DAILY_TASK]: {
      page: 'view/activity/activity_everyday/activity_daily_task',
      // Nothing counts as claimed until the record has been fetched.
      blank: () => ({ tasks: [] }),
      begin: fetchRecord,
      // The page goes away when the activity outlasts its table, as on day 8 of a table of seven
      // days.
      hasPage: ({ actId }) => tasksOfToday(actId).length > 0,
      // The record is required, because without it progressIn could not see the claims stored
      // there and might show a dot for a reward already taken.
      isRed: ({ actId }, record) =>
        record && tasksOfToday(actId).some(task => progressIn(actId, task).state === TaskState.claimable),
      tables({ activityGenericDailyTaskRef: rows = [] }) {
        // Built with the same claimKey that tasksOfToday asks with, so the texts match exactly. Of
        // two rows with the same group and day, the later one wins.
        const byKey = new Map(rows.map(row => [claimKey(row.group, row.day), row]));
        return { getActivityGenericDailyTaskRefByKey: key => byKey.get(key) };
      },
    },
  },
});
