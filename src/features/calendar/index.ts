import { feature } from '#state/feature';
import { FunctionOpenId } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { ActivityCalendarData } from './calendar-data';

const { openid_130001: CALENDAR } = FunctionOpenId;

export default feature({
  player: { actCalendarData: ActivityCalendarData },
  opens: {
    [CALENDAR]: () =>
      viewManage.shortLoad('view/activityCalendarView', view => {
        view.show();
        view.init();
      }),
  },
});
