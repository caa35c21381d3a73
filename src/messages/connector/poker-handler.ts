import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** The card duel against the computer. */
export const pokerHandler = handler('connector.pokerHandler', {
  onStartAI: route({ actId: uint32(1), type: uint32(2) }),
  onPlayCard: route({ actId: uint32(1), id: uint32(2) }),
  onEmotion: route({ actId: uint32(1), id: uint32(2) }),
  onConvertCount: route({ actId: uint32(1), type: uint32(2) }),
});
