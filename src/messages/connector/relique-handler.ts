import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

const consumeItems = list(1, ItemChange);

export const reliqueHandler = handler('connector.reliqueHandler', {
  // `type`: 1 one draw, 2 five, 3 for a watched ad, 4 a hundred. `minCount` goes up to the guarantee.
  reliqueGet: route(
    { type: uint32(1) },
    { consumeItems, rewards: list(2, ItemChange), minCount: uint32(3), score: uint32(4) },
  ),
  // Every `idList` is the JSON text of a list of relic ids.
  reliqueUnlock: route({ idList: string(1) }, { consumeItems }),
  reliqueStarUp: route({ id: uint32(1) }, { consumeItems }),
  reliqueLvUp: route({ id: uint32(1) }),
  reliquePosLvUp: route({ pos: uint32(1), upLv: uint32(2) }, { consumeItems, newLv: uint32(2) }),
  reliqueChangeGroupId: route({ groupId: uint32(1) }),
  reliqueGroupSet: route({ groupId: uint32(1), idList: string(2) }),
  // As in the record of the login.
  reliqueGetAllGroup: route({}, { allGroup: string(1) }),
  reliqueSetGroupName: route({ groupId: uint32(1), sName: string(2) }),
  scoreGet: route({}, { rewards: list(1, ItemChange), score: uint32(2) }),
});
