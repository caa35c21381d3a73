import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

export const onlineRewardsHandler = handler('connector.onlineRewardsHandler', {
  getOnlineRewardInfo: route(),
  // `id` is the place on the wheel that has won, from 1.
  requestOnlineReward: route(
    {},
    { rewardNum: uint32(1), rewardTime: uint32(2), id: uint32(3), rewards: list(4, ItemChange) },
  ),
});
