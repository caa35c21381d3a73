// An activity: points for the use of one system, such as strengthening. On the screen: 强化盛典.

import { fetchRecord } from '#features/activities/records';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ActivityActiveCom } from './active-com';
import { ActivityActiveData } from './active-data';
import { ActivityActiveView } from './active-view';
import { showEventRewards } from './event-rewards';
import type { SystemEventRecord } from './rows';

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE]: SystemEventRecord;
  }
}

export default feature({
  player: { activityActiveData: ActivityActiveData },
  onHome: [ActivityActiveCom],
  pushes: { onSystemActiveEvent: notice => void showEventRewards(notice) },
  activities: {
    [ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE]: {
      page: 'view/activity/active/active_view',
      showPage: page => void (page instanceof ActivityActiveView && page.refresh()),
      begin: fetchRecord,
      isRed: ({ actId }, record) => record && playerData.activityActiveData.checkActiveRed(actId),
    },
  },
});
