import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const guildHandler = handler('connector.guildHandler', {
  onDonate: route(),
  onReqHelpList: route(),
  // `type` names the timer by its cycle counter.
  onReqHelp: route({ type: uint32(1) }),
  onGetLeaveTime: route(),
});
