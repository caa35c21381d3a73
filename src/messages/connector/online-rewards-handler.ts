import { handler, route } from '#messages/handler';

export const onlineRewardsHandler = handler('connector.onlineRewardsHandler', {
  getOnlineRewardInfo: route(),
  requestOnlineReward: route(),
});
