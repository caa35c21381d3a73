// Rewards for what is paid today. On the screen: 累计充值; in messages: foreverExpense.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { TotalRechargeApi } from './total-recharge-api';
import { TotalRechargeData } from './total-recharge-data';

const fetchRecord = () => void playerData.totalRechargeData.loginGetTotalRechargeData();

export default feature({
  player: { totalRechargeData: TotalRechargeData },
  requests: { totalRechargeApi: TotalRechargeApi },
  dots: { [Functions.TOTAL_RECHARGE]: () => playerData.totalRechargeData.checkTotalRechargeRed() },
  opens: { [Functions.TOTAL_RECHARGE]: 'totalRechargeView' },
  atHome: { totalRecharge: () => playerData.totalRechargeData.loginGetTotalRechargeData() },
  // All steps begin anew.
  pushes: { onDailyClear: fetchRecord },
  returned: fetchRecord,
});
