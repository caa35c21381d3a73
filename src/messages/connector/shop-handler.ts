import { double, list, map, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';
import { OrderGiftGroup, ShopInfo } from '#messages/records/shop';

export const shopHandler = handler('connector.shopHandler', {
  shopBuy: route(
    { shopId: uint32(1), times: uint32(2) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
  quickBuy: route(
    { itemId: uint32(1), times: uint32(2) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
  // `type` 1 draws skills, 2 companions. A draw for a watched ad has `times` 0 and `isAd` 1.
  extract: route(
    { type: uint32(1), times: uint32(2), autoBuy: uint32(3), isAd: uint32(4) },
    {
      consumeItems: list(1, ItemChange),
      rewards: list(2, ItemChange),
      newLevel: uint32(3),
      newExp: uint32(4),
    },
  ),
  // Opens an order; `price` in yuan. The goods come with `rechargeGet` once it is paid.
  rechargeCreate: route(
    { type: uint32(1), typeId: uint32(2), typeIdEx: uint32(3) },
    { id: uint32(1), price: double(2), url: string(3) },
  ),
  rechargeGet: route(
    { id: uint32(1) },
    {
      consumeItems: list(1, ItemChange),
      rewards: list(2, ItemChange),
      type: uint32(3),
      typeId: uint32(4),
      rechargeId: uint32(6),
    },
  ),
  // The same purchase paid with vouchers.
  buyByGoldEx: route(
    { type: uint32(1), typeId: uint32(2), typeIdEx: uint32(3) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange), typeId: uint32(3) },
  ),
  getShopInfo: route({}, { shopInfo: record(1, ShopInfo) }),
  // `stepBuy`: 100 times the fund id plus the step, to the sum of the tiers bought.
  fundGetInfo: route({}, { stepBuy: map(1), rewardGets: map(2), hides: map(3) }),
  // Steps count from 1.
  fundGetReward: route({ id: uint32(1), step: uint32(2) }, { rewards: list(1, ItemChange) }),
  viewDailyGet: route({ id: uint32(1) }, { rewards: list(1, ItemChange) }),
  viewSign: route({}, { rewards: list(1, ItemChange) }),
  // `selectRewards` is the JSON text of an object: slot position to index of the chosen reward.
  selectReward: route({ id: uint32(1), selectRewards: string(2) }),
  orderGiftInfo: route({}, { groups: list(1, OrderGiftGroup) }),
  orderGiftReward: route(
    { id: uint32(1) },
    { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) },
  ),
  // `gets` holds the claimed ids joined by commas.
  foreverExpenseInfo: route({}, { gets: string(1) }),
  foreverExpenseReward: route({ id: uint32(1) }, { rewards: list(1, ItemChange) }),
});
