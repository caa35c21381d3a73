import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

/**
 * The sign-ins of this month: `days` so far, and `extras` of them with what comes on top once `isRecharge` is 1, since
 * the player has paid this month. `isSigned` is 1 when he has signed in today.
 */
const monthSigns = { isRecharge: uint32(1), days: uint32(2), isSigned: uint32(3), extras: uint32(4) };

export const sevenSignHandler = handler('connector.sevenSignHandler', {
  onRequestSignReward: route({ id: uint32(1) }, { rewards: list(1, ItemChange) }),
  monthSign: route({}, { rewards: list(1, ItemChange) }),
  monthSignInfo: route({}, monthSigns),
});
