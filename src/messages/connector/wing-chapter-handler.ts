import { list, map, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';
import { ChapterDetail, ChapterEntry, ChapterLogEntry } from '#messages/records/wing-chapter';

export const wingChapterHandler = handler('connector.wingChapterHandler', {
  // Exploration points: `num` held, `reward` what has come since, `lastTime` when the next one comes.
  onChapterFlushItem: route({}, { lastTime: uint32(1), num: uint32(2), reward: list(3, ItemChange) }),
  // `id` chapter, `node` on its map, `idx` place in the node's list, `eId` event: the same in every route.
  onGetChapterBuff: route(
    { id: uint32(1), node: uint32(2), idx: uint32(3), eId: uint32(4) },
    { buff: list(1, uint32) },
  ),
  // `shopList`: how many of each of the goods have been bought there.
  onGetShopList: route(
    { id: uint32(1), node: uint32(2), idx: uint32(3), eId: uint32(4) },
    { shopList: map(1) },
  ),
  onBuyShop: route(
    { id: uint32(1), node: uint32(2), idx: uint32(3), eId: uint32(4), shopId: uint32(5), num: uint32(6) },
    { shopList: map(1), reward: list(2, ItemChange), costList: list(3, ItemChange) },
  ),
  onChapterList: route({}, { list: list(1, ChapterEntry) }),
  onGetChapterReward: route({ id: uint32(1) }, { reward: list(1, ItemChange) }),
  onChapterDetail: route({ id: uint32(1) }, { detail: record(1, ChapterDetail) }),
  // `model` of the reply is the difficulty in force: a chapter that has begun keeps its own.
  onChapterSelect: route({ id: uint32(1), model: uint32(2) }, { model: uint32(1) }),
  // `opt` is the JSON text of the player's choice; left out when there is none.
  // `resp` is JSON text: `reward`, and `idx` of what was chosen, counted from 1. Fights come with their `record`.
  onChapterEvent: route(
    { id: uint32(1), node: uint32(2), idx: uint32(3), eId: uint32(4), opt: string(5) },
    { eId: uint32(1), resp: string(2), cost: list(3, ItemChange), record: record(4, FightRecord) },
  ),
  onChapterLog: route({ id: uint32(1) }, { list: list(1, ChapterLogEntry) }),
  onChapterFinishResearch: route({ id: uint32(1), node: uint32(2) }, { reward: list(1, ItemChange) }),
});
