// Activities with a reward for each day. On the screen: 每日签到, 登录福利.

import { fetchRecord } from '#features/activities/records';
import type { ActivityKind } from '#state/activities';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { hasDayLeft, type SigninRecord, type SigninRow } from './days';

const { DAILY_SIGNIN, SIGNIN } = ACTIVITY_MODE_TYPE;

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.DAILY_SIGNIN]: SigninRecord;
    [ACTIVITY_MODE_TYPE.SIGNIN]: SigninRecord;
  }
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    getActivityGenericLoginRefByGroup(group: number): SigninRow[];
  }
}

/**
 * Shared by both kinds below, which differ only in how they are reached.
 */
const signIn: ActivityKind<SigninRecord> = {
  page: 'view/activity/activity_everyday/activity_signin',
  blank: () => ({ days: 0, rewards: [] }),
  begin: fetchRecord,
  // Red as long as one of the days reached has a reward not yet taken; never without a record.
  isRed: (_, record) => record && hasDayLeft(record),
};

export default feature({
  activities: {
    [DAILY_SIGNIN]: {
      ...signIn,
      // The table may be absent from the configuration, and then each group is empty. The lookup
      // is given once, though the pages of both kinds read it.
      tables: ({ activityGenericLoginRef: rows = [] }) => ({
        // Filtering keeps the order of the table, on which the page relies to find the last day.
        getActivityGenericLoginRefByGroup: group => rows.filter(row => row.group === group),
      }),
    },
    [SIGNIN]: {
      ...signIn,
      view: 'view/activitySigninBenefits',
      button: { shines: true, opensOnce: true },
      ignoresFlag: true,
    },
  },
});
