import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { decoded } from '#state/utils/json-texts';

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
