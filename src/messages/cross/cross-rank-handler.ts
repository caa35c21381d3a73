import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const crossRankHandler = handler('cross.crossRankHandler', {
  RankGetList: route({ rankType: uint32(1), startPos: uint32(2), endPos: uint32(3), rankGroup: uint32(4) }),
});
