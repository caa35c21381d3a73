import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const reliqueHandler = handler('connector.reliqueHandler', {
  // `type`: 1 one draw, 2 several, 3 for a watched ad, 4 a hundred.
  reliqueGet: route({ type: uint32(1) }),
  // Every `idList` is the JSON text of a list of relic ids.
  reliqueUnlock: route({ idList: string(1) }),
  reliqueStarUp: route({ id: uint32(1) }),
  reliqueLvUp: route({ id: uint32(1) }),
  reliquePosLvUp: route({ pos: uint32(1), upLv: uint32(2) }),
  reliqueChangeGroupId: route({ groupId: uint32(1) }),
  reliqueGroupSet: route({ groupId: uint32(1), idList: string(2) }),
  reliqueGetAllGroup: route(),
  reliqueSetGroupName: route({ groupId: uint32(1), sName: string(2) }),
  scoreGet: route(),
});
