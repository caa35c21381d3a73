/*
 * Shows the view with four days reached and two taken, so that days 3 and 4 are claimable where
 * they bring something.
 */
import type { Samples } from '#debug/samples';
import type { ContinuousPayView } from '#features/continuous-pay/continuous-pay-view';
import { playerData } from '#state/player-data';

export default {
  'view/continuousPayView': (view: ContinuousPayView) => {
    playerData.activityRechargeData.continuousPay = { day: 4, list: [1, 2] };
    void view.show();
    view.refreshContinuousPay();
  },
} satisfies Samples;
