import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { hasDayLeft } from './days';

export default feature({
  dots: {
    [FunctionOpenId.openid_190025]: () => {
      const { continuousPay } = playerData.activityRechargeData;
      const lastDay = sysData.sysActivity.continuousPayConfig.at(-1)?.group[1] ?? 0;
      return continuousPay !== null && hasDayLeft(continuousPay, lastDay);
    },
  },
});
