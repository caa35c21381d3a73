// Rewards for payments on several days. On the screen: 连续充值; in messages: getRechargeInfo.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { TaskState } from '#state/task-progress';
import { rewardedDays } from './continuous-pay-view';
import { dayState } from './days';

export default feature({
  dots: {
    [Functions.CONTINUOUS_PAY]: () => {
      const { continuousPay } = playerData.activityRechargeData;
      return (
        continuousPay !== null &&
        rewardedDays().some(day => dayState(continuousPay, day) === TaskState.claimable)
      );
    },
  },
});
