import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { OnlineRewardData } from './online-reward-data';
import { SysOnlineRewards } from './sys-online-rewards';

const { online_reward: ONLINE_REWARDS } = FunctionOpenId;

export default feature({
  player: { onlineRewardData: OnlineRewardData },
  tables: { sysOnlineRewards: SysOnlineRewards },
  dots: { [ONLINE_REWARDS]: () => playerData.onlineRewardData.checkOnlineRewardRed() },
  opens: { [ONLINE_REWARDS]: () => void sysData.sysFuncOpen.goHomeEnter3View(ONLINE_REWARDS) },
  returned: () => overallEventTarget.emit('OnlineTimeUpdate'),
});
