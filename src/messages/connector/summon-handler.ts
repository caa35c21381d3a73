import { list, map, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';
import { SummonPool } from '#messages/records/summon';

/** What a draw brings, and the counts of its pool after it. */
const drawn = {
  rewards: list(1, ItemChange),
  consumeItems: list(2, ItemChange),
  total_record: uint32(3),
  quality: map(4),
  day_cost_item: uint32(5),
  day_cost_rmb: uint32(6),
  day_wish: uint32(7),
};

export const summonHandler = handler('connector.summonHandler', {
  // `code`: 1 pays with the draw item, 2 with money, 3 is free, 4 is for a watched ad.
  onChouka: route({ type: uint32(1), times: uint32(2), autoBuy: uint32(3), code: uint32(4) }, drawn),
  onScoreChouka: route({ type: uint32(1), times: uint32(2) }, drawn),
  onSetWish: route({ type: uint32(1), idList: list(2, uint32) }),
  onChoukaInfo: route({}, { pools: list(1, SummonPool) }),
  // `num` is the number of draws that the milestone asks for.
  onChoukaGreatReward: route(
    { type: uint32(1), num: uint32(2) },
    { rewards: list(1, ItemChange), num: uint32(2) },
  ),
});
