/*
 * Opens the sign-in benefits with made-up progress: days 1 and 2 are taken and day 3 can be
 * claimed.
 */
import { runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { playerData } from '#state/player-data';
import type { ActivitySigninBenefits } from '../activity-signin';

const BENEFITS = 700_001;

export default {
  'view/activitySigninBenefits': (view: ActivitySigninBenefits) => {
    runActivity(BENEFITS);
    // Has to be there before init, which refreshes the page at once.
    playerData.actAlchemyData[BENEFITS] = { days: 3, rewards: [1, 2] };
    view.init(BENEFITS);
    view.show();
  },
} satisfies Samples;
