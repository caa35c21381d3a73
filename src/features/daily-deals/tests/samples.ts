/*
 * Opens both views of the daily deals for a look at them. The bargain needs init before it is
 * shown, while the other view fills itself in onLoad.
 */
import type { Samples } from '#debug/samples';
import type { ActivityDailyDeal } from '#features/daily-deals/activity-daily-deal';
import type { ActivityNewDailtyDeal } from '#features/daily-deals/activity-new-dailty-deal';

export default {
  'view/activityDailyDeal': (view: ActivityDailyDeal) => void view.show(),
  'view/daily_deals/bargain': (view: ActivityNewDailtyDeal) => {
    view.init();
    view.show();
  },
} satisfies Samples;
