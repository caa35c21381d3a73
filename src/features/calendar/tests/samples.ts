/*
 * Maps view paths to functions that fill each view with sample data; the tips view needs schedule
 * row 9 in the tables, the popup takes kind 3, and the schedule view needs nothing.
 */
import type { Samples } from '#debug/samples';
import type { ActivityCalendarTipsView } from '#features/calendar/activity-calendar-tips-view';
import type { ActivityCalendarView } from '#features/calendar/activity-calendar-view';
import type { ActivitySchedulePopupView } from '#features/calendar/activity-schedule-view';
import { sysData } from '#state/sys-data';

export default {
  'view/activityCalendarView': (view: ActivityCalendarView) => view.init(),
  'view/activityCalendarTipsView': (view: ActivityCalendarTipsView) =>
    view.init(sysData.sysActivity.getActivityScheduleCfg(9)!),
  // Fills itself.
  'view/activity/calendar/schedule': () => {},
  'view/activity/calendar/schedule_popup': (view: ActivitySchedulePopupView) => view.init(3),
} satisfies Samples;
