import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { TotalRechargeApi } from './total-recharge-api';
import { TotalRechargeData } from './total-recharge-data';

const { total_recharge: TOTAL_RECHARGE } = FunctionOpenId;

const fetchRecord = () => void playerData.totalRechargeData.loginGetTotalRechargeData();

export default feature({
  player: { totalRechargeData: TotalRechargeData },
  requests: { totalRechargeApi: TotalRechargeApi },
  dots: { [TOTAL_RECHARGE]: () => playerData.totalRechargeData.checkTotalRechargeRed() },
  opens: { [TOTAL_RECHARGE]: () => void sysData.sysFuncOpen.goHomeEnter3View(TOTAL_RECHARGE) },
  // All steps begin anew.
  pushes: { onDailyClear: fetchRecord },
  returned: fetchRecord,
});
