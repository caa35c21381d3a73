import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const wingChapterHandler = handler('connector.wingChapterHandler', {
  onChapterFlushItem: route(),
  // `id` chapter, `node` on its map, `idx` place in the node's list, `eId` event: the same in every route.
  onGetChapterBuff: route({ id: uint32(1), node: uint32(2), idx: uint32(3), eId: uint32(4) }),
  onGetShopList: route({ id: uint32(1), node: uint32(2), idx: uint32(3), eId: uint32(4) }),
  onBuyShop: route({
    id: uint32(1),
    node: uint32(2),
    idx: uint32(3),
    eId: uint32(4),
    shopId: uint32(5),
    num: uint32(6),
  }),
  onChapterList: route(),
  onGetChapterReward: route({ id: uint32(1) }),
  onChapterDetail: route({ id: uint32(1) }),
  onChapterSelect: route({ id: uint32(1), model: uint32(2) }),
  // `opt` is the JSON text of the player's choice; left out when there is none.
  onChapterEvent: route({ id: uint32(1), node: uint32(2), idx: uint32(3), eId: uint32(4), opt: string(5) }),
  onChapterLog: route({ id: uint32(1) }),
  onChapterFinishResearch: route({ id: uint32(1), node: uint32(2) }),
});
