// What is on at which hour of the next days. On the screen: 活动日历.

import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { ActivityCalendarData } from './calendar-data';

export default feature({
  player: { actCalendarData: ActivityCalendarData },
  opens: {
    [Functions.CALENDAR]: () => viewManage.open('view/activityCalendarView', view => view.init()),
  },
});
