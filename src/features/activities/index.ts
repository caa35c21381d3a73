// What all activities share, and the views that gather some. On the screen: 活动; in messages: gActivity.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { ActivityApi } from './activity-api';
import { ActivityListData } from './activity-list-data';
import { takeActivityNotice, takeActivityState } from './state-push';
import { SysActivity } from './sys-activity';
import { SysActivityGeneric } from './sys-activity-generic';

const { ALCHEMICAL_RALLY, ACTIVITY_ENTRY_41, ACTIVITY_TYPE_42 } = ACTIVITY_MODE_TYPE;

/** As the third value of `clientData`: its button comes first. */
const FIRST = 2;

/**
 * An id that the table does not know gives an empty list. Its third value is then undefined, which
 * never equals `FIRST`, so such an activity is not put in front.
 */
const clientDataOf = (actId: number) => sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];

/**
 * Shared by the three kinds below, whose dot is looked up by the id of the gathering activity
 * alone.
 */
const isRed = ({ actId }: { actId: number }) => playerData.activityData.checkAggActivityRed(actId);

export default feature({
  player: { activityData: ActivityListData },
  tables: { sysActivity: SysActivity, sysActGeneric: SysActivityGeneric },
  requests: { activityApi: ActivityApi },
  pushes: { pushActivityTaskDetail: takeActivityState, pushActivityDetail: takeActivityNotice },
  opens: {
    // The list view enters itself in `activityListView` when it loads and clears that when it is
    // destroyed; without it nothing happens here. The id is made a number because the map of
    // activities has numbers as keys, where the text `'12'` would find nothing.
    [Functions.ACTIVITY]: actId => void playerData.activityData.activityListView?.gotoPage(Number(actId)),
  },
  // `comeBack` waits for a request under way before it forgets the records and asks again.
  returned: () => playerData.activityData.activityListView?.comeBack(),
  // Those that gather others.
  activities: {
    [ALCHEMICAL_RALLY]: {
      view: 'view/activityEveryday',
      button: { comesFirst: () => true, hasCountdown: true, shines: true },
      isRed,
    },
    [ACTIVITY_ENTRY_41]: {
      view: 'view/aggActivityView',
      button: { comesFirst: ({ actId }) => clientDataOf(actId)[2] === FIRST },
      isRed,
      ignoresFlag: true,
    },
    [ACTIVITY_TYPE_42]: { view: 'view/aggActivityView', isRed, ignoresFlag: true },
  },
});
