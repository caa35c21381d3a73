// An activity: a part of all payments comes back. On the screen: 充值返利.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';

export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.RECHARGE]: {
      view: 'view/activityConsume',
      button: { hasCountdown: true },
      blank: () => ({ gapday: 0, taskday: [], recharge: 0, taskrecharge: [] }),
      begin: fetchRecord,
      isRed: ({ actId }, record) =>
        record && sysData.sysActivity.checkActvitiyConsumeRedPoint(record, actId).red,
      ignoresFlag: true,
    },
  },
});
