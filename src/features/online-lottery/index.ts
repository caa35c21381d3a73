// Draws for the time spent in the game. On the screen: 在线抽奖; in messages: onlineRewards.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { decoded } from '#state/utils';
import { onlineRewardReddot, videos } from './dot';
import { SysOnlineRewards } from './sys-online-rewards';

declare module '#state/event-payloads' {
  interface EventPayloads {
    ActivityOnlineRewardRefresh: [];
  }
}

export default feature({
  tables: { sysOnlineRewards: SysOnlineRewards },
  dots: { [Functions.ONLINE_LOTTERY]: onlineRewardReddot },
  pushes: {
    // Only the count starts again. rewardTime stays, so a rest that began shortly before the new
    // day still runs to its end.
    onDailyClear() {
      playerData.onlineData.rewardNum = 0;
      overallEventTarget.emit('ActivityOnlineRewardRefresh');
    },
  },
  returned({ playerInfo }) {
    // Without a record an empty object stands in, which drawsLeft reads as no spins made and the
    // last one at time 0.
    playerData.onlineData = decoded(playerInfo?.onlineReward, {});
    overallEventTarget.emit('ActivityOnlineRewardRefresh');
  },
  restart() {
    // The flag lives in the module and would otherwise outlast the restart.
    videos.areKnown = false;
  },
});
