// Gifts for the minutes spent in the game today. On the screen: 在线奖励.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { OnlineRewardData } from './online-reward-data';

export default feature({
  player: { onlineRewardData: OnlineRewardData },
  dots: { [Functions.ONLINE_REWARDS]: () => playerData.onlineRewardData.checkOnlineRewardRed() },
  opens: { [Functions.ONLINE_REWARDS]: 'onlineRewardView' },
  returned: () => overallEventTarget.emit('OnlineTimeUpdate'),
});
