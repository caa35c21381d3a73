// An activity: a reward for each day. On the screen: 每日签到.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { hasDayLeft, type SigninRecord, type SigninRow } from './days';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.DAILY_SIGNIN]: SigninRecord;
  }
}

declare module '#features/activities/sys-activity-generic' {
  interface SysActivityGeneric {
    getActivityGenericLoginRefByGroup(group: number): SigninRow[];
  }
}

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.DAILY_SIGNIN]: {
      page: 'view/activity/activity_everyday/activity_signin',
      begin: fetchRecord,
      isRed: (_, record) => record && hasDayLeft(record),
      tables: ({ activityGenericLoginRef: rows = [] }) => ({
        getActivityGenericLoginRefByGroup: group => rows.filter(row => row.group === group),
      }),
    },
  },
});
