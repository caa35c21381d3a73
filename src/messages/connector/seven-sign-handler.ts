import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const sevenSignHandler = handler('connector.sevenSignHandler', {
  onRequestSignReward: route({ id: uint32(1) }),
  monthSign: route(),
  // `isRecharge` is 1 once the player has paid this month.
  monthSignInfo: route({}, { isRecharge: uint32(1) }),
});
