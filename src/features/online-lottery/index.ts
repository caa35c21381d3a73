import { feature } from '#state/feature';
import { decoded } from '#state/login-values';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

export default feature({
  pushes: {
    onDailyClear() {
      playerData.onlineData.rewardNum = 0;
      overallEventTarget.emit('ActivityOnlineRewardRefresh');
    },
  },
  returned({ playerInfo }) {
    playerData.onlineData = decoded(playerInfo?.onlineReward, {});
    overallEventTarget.emit('ActivityOnlineRewardRefresh');
  },
});
