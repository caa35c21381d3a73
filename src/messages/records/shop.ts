import { list, map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const ShopInfo = new MessageType('ShopInfo', {
  // Purchases by goods id: in the present period, and ever.
  buyLimit: map(1),
  buyTotal: map(2),
  viewSignToday: uint32(3),
  viewSignDay: uint32(4),
  viewDailys: map(5),
  // Today's purchases of items at a price that rises with each of them.
  itemBuys: map(6),
  // Draws for ads ever made, by draw type.
  adDraws: map(7),
  // JSON text: by goods id, what was chosen with `selectReward`.
  selectRewards: string(8),
});
export type ShopInfo = RecordOf<typeof ShopInfo>;

/** Sequence gifts; endTime in server seconds. */
export const OrderGiftGroup = new MessageType('OrderGiftGroup', {
  groupId: uint32(1),
  endTime: uint32(2),
  gets: list(3, uint32),
});
export type OrderGiftGroup = RecordOf<typeof OrderGiftGroup>;
