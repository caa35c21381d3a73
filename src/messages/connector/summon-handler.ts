import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const summonHandler = handler('connector.summonHandler', {
  // `code`: 1 pays with the draw item, 2 with money, 3 is free, 4 is for a watched ad.
  onChouka: route({ type: uint32(1), times: uint32(2), autoBuy: uint32(3), code: uint32(4) }),
  onScoreChouka: route({ type: uint32(1), times: uint32(2) }),
  onSetWish: route({ type: uint32(1), idList: list(2, uint32) }),
  onChoukaInfo: route(),
  // `num` is the number of draws that the milestone asks for.
  onChoukaGreatReward: route({ type: uint32(1), num: uint32(2) }),
});
