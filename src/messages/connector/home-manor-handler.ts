import { list, map, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

/** Shop and watched ads of the manor; its fields lie with the area server. */
export const homeManorHandler = handler('connector.homeManorHandler', {
  // Manure.
  onAdManor: route({}, { reward: list(1, ItemChange) }),
  onAdSeedReward: route({}, { reward: list(1, ItemChange) }),
  // Today's purchases by their goods.
  onManorShopInfo: route({}, { buyRecord: map(1) }),
  onManorShopBuy: route(
    { shopId: uint32(1), times: uint32(2) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
});
