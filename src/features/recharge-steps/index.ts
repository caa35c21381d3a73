// An activity: rewards for the sum of all payments. On the screen: 累计充值.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { type RechargeStepRow, type RechargeStepsRecord, stepState } from './steps';

/**
 * Gives this type of activity its own record shape, which `blank` and `isRed` below have to
 * follow.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.ACCUMULATION_RECHARGE]: RechargeStepsRecord;
  }
}

/**
 * `tables` below supplies this lookup, and the page calls it too.
 */
declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    getActivityGenericRechargeActivityRefByGroup(group: number): RechargeStepRow[];
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.ACCUMULATION_RECHARGE]: {
      page: 'view/activity/activity_everyday/activity_accumulation_recharge',
      // Here `recharge` is one running total, not a map by day. At 0 the steps, whose sums are
      // above 0, are still running.
      blank: () => ({ recharge: 0, rewards: [] }),
      begin: fetchRecord,
      isRed({ actId }, record) {
        const { sysActivity, sysActGeneric } = sysData;
        // The first entry of `clientData` is the reward group; 0 stands in when there is no
        // configuration, and the table formula makes no rows for it.
        const [group = 0] = sysActivity.activityConfigs.get(actId)?.clientData ?? [];
        const steps = sysActGeneric.getActivityGenericRechargeActivityRefByGroup(group);
        // One claimable step is enough. Without a record the result is falsy, whatever the steps
        // are.
        return record && steps.some(row => stepState(record, row) === TaskState.claimable);
      },
      // A configuration without this table gives an empty list of steps instead of failing.
      tables: ({ activityGenericRechargeActivityRef: rows = [] }) => ({
        getActivityGenericRechargeActivityRefByGroup: group => rows.filter(row => row.group === group),
      }),
    },
  },
});
