import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

export const guildHandler = handler('connector.guildHandler', {
  onDonate: route({}, { consumeItems: list(1, ItemChange), reward: list(2, ItemChange) }),
  // Timers for which the player has asked, by their cycle counters.
  onReqHelpList: route({}, { helpList: list(1, uint32) }),
  // `type` names the timer by its cycle counter.
  onReqHelp: route({ type: uint32(1) }),
  onGetLeaveTime: route(),
});
