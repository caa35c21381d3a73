/*
 * Prepares views for display with sample data, by the path of the view. The functions do what the
 * game would do before the view is seen, ending in `init`.
 */
import type { Samples } from '#debug/samples';
import type { ActivityEverydayView } from '#features/activities/screen/activity-everyday-view';
import type { AggActivityContainerView } from '#features/activities/screen/agg-activity-container-view';
import type { AggActivityView } from '#features/activities/screen/agg-activity-view';
import { playerData } from '#state/player-data';

const DAILY = 2_000_001;
const SIGN_IN = 2_200_001;

export default {
  'view/activityEveryday': (view: ActivityEverydayView) => {
    // Put in place before `init`, so that the record is there when the view is built.
    playerData.actAlchemyData[SIGN_IN] = { days: 5, rewards: [1, 2, 3, 4], lastDay: 5 };
    view.init(DAILY);
  },
  'view/aggActivityContainerView': (view: AggActivityContainerView) => {
    view.show();
    // No parent is set, so it stays 0, the default of `openAlone`.
    view.init(SIGN_IN);
  },
  'view/aggActivityView': (view: AggActivityView) => view.init(DAILY),
} satisfies Samples;
