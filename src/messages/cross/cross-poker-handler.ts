import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const crossPokerHandler = handler('cross.crossPokerHandler', {
  onMatch: route({ actId: uint32(1), status: uint32(2) }),
  onGetPokerDetail: route({ actId: uint32(1) }),
  onPlayCard: route({ actId: uint32(1), id: uint32(2), round: uint32(3) }),
  onEmotion: route({ actId: uint32(1), id: uint32(2) }),
});
