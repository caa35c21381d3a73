// An activity: points for the use of one system, such as strengthening. On the screen: 强化盛典.

import { fetchRecord } from '#features/activities/records';
import { eventOf } from '#features/activities/system-events';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE, SystemActiveType } from '#state/public-def/activities';
import type { CalendarEntry } from '#state/slots/calendar';
import { ActivityActiveCom } from './active-com';
import { ActivityActiveData } from './active-data';
import { ActivityActiveView } from './active-view';
import { showEventRewards } from './event-rewards';
import type { SystemEventRecord } from './rows';

/**
 * Ties the activity type to its record, so that code asking by this type gets a SystemEventRecord.
 */
declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE]: SystemEventRecord;
  }
}

/** Rows of the calendar, and the system for whose use each event pays. */
const calendarRows = [
  [9, SystemActiveType.strengthen],
  [10, SystemActiveType.homeReap],
  [11, SystemActiveType.fish],
  [12, SystemActiveType.homeResBox],
] as const;

/** An event takes place only while its activity runs. */
const inCalendar = (system: SystemActiveType): CalendarEntry => ({
  // Worked out at each call, so it follows changes in the activity data. Without a closing time
  // there are no times at all, while a missing opening time becomes 0.
  times() {
    const { actId = 0 } = eventOf(system) ?? {};
    const { activityOpenTimeMap, activityTimeMap } = playerData.activityData;
    const closeTime = activityTimeMap.get(actId);
    return closeTime ? { openTime: activityOpenTimeMap.get(actId) ?? 0, closeTime } : undefined;
  },
});

/**
 * The calendar is keyed by row, so 9 leads to the times of the strengthening event.
 */
export default feature({
  calendar: Object.fromEntries(calendarRows.map(([row, system]) => [row, inCalendar(system)])),
  player: { activityActiveData: ActivityActiveData },
  onHome: [ActivityActiveCom],
  pushes: { onSystemActiveEvent: notice => void showEventRewards(notice) },
  activities: {
    [ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE]: {
      page: 'view/activity/active/active_view',
      // A function, so that each record gets arrays of its own; shared ones would mix the scores
      // of different events.
      blank: () => ({ dayScore: [], dayGets: [], score: 0 }),
      // The check gives the page its type, and a page of another class is left alone.
      showPage: page => void (page instanceof ActivityActiveView && page.showToday()),
      begin: fetchRecord,
      // Without a record checkActiveRed is not asked and nothing is red.
      isRed: ({ actId }, record) => record && playerData.activityActiveData.checkActiveRed(actId),
    },
  },
});
