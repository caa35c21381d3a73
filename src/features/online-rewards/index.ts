import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { OnlineRewardData } from './online-reward-data';
import { SysOnlineRewards } from './sys-online-rewards';

export default feature({
  player: { onlineRewardData: OnlineRewardData },
  tables: { sysOnlineRewards: SysOnlineRewards },
  dots: { [Functions.ONLINE_REWARDS]: () => playerData.onlineRewardData.checkOnlineRewardRed() },
  opens: {
    [Functions.ONLINE_REWARDS]: () => void sysData.sysFuncOpen.goHomeEnter3View(Functions.ONLINE_REWARDS),
  },
  returned: () => overallEventTarget.emit('OnlineTimeUpdate'),
});
