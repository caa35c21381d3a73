// Rewards for payments on several days. On the screen: 连续充值; in messages: getRechargeInfo.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { hasDayLeft } from './days';

export default feature({
  dots: {
    [Functions.CONTINUOUS_PAY]: () => {
      const { continuousPay } = playerData.activityRechargeData;
      const lastDay = sysData.sysActivity.continuousPayConfig.at(-1)?.group[1] ?? 0;
      return continuousPay !== null && hasDayLeft(continuousPay, lastDay);
    },
  },
});
