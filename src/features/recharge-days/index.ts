// An activity: rewards for what is paid on one day. On the screen: 每日累充.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { tiersOf } from './activity-daily-accumulation';
import { type RechargeDaysRecord, type RechargeDaysRow, tierState } from './tiers';

/**
 * Gives this type of activity its own record shape, which `blank` and `isRed` below have to
 * follow.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.DAILY_ACCUMULATION]: RechargeDaysRecord;
  }
}

/**
 * `tables` below supplies these two lookups, so signatures and functions must change together.
 */
declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    /** The sums that count on a single day. */
    getMoneyByGroup(group: number): number[];
    /** By group and sum as the text `[1,6]`. */
    getActivityGenericRechargeRefByKey(key: string): RechargeDaysRow[];
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.DAILY_ACCUMULATION]: {
      page: 'view/activity/activity_everyday/activity_daily_accumulation',
      // Nothing paid and nothing taken: `daysOf` finds 0 days here, so a tier that asks for a day
      // or more is still running.
      blank: () => ({ recharge: {}, rewards: [] }),
      begin: fetchRecord,
      isRed({ actId }, record) {
        // The reward group is the first entry of `clientData`. Without a configuration it becomes
        // 0, a group for which the table formula makes no rows.
        const [group = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
        // Goes by the same rows and states as the page. Without a record the tiers aren't looked
        // up.
        return record && tiersOf(group).some(row => tierState(record, row) === TaskState.claimable);
      },
      // A configuration without this table counts as an empty one. The set names a sum once, in
      // table order: the ten rows of group 1 give [6, 30].
      tables: ({ activityGenericRechargeRef: rows = [] }) => ({
        getMoneyByGroup: group => [
          ...new Set(rows.filter(row => row.group === group).map(({ money }) => money)),
        ],
        // Text is compared with text, so `[1,6]` finds rows, but the same key with a space after
        // the comma finds none.
        getActivityGenericRechargeRefByKey: key =>
          rows.filter(row => JSON.stringify([row.group, row.money]) === key),
      }),
    },
  },
});
