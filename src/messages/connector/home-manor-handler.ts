import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** Shop and watched ads of the manor; its fields lie with the area server. */
export const homeManorHandler = handler('connector.homeManorHandler', {
  onAdManor: route(),
  onAdSeedReward: route(),
  onManorShopInfo: route(),
  onManorShopBuy: route({ shopId: uint32(1), times: uint32(2) }),
});
