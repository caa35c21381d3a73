import { list, map, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const ShopInfo = new MessageType('ShopInfo', {
  // Purchases by goods id: in the present period, and ever.
  buyLimit: map(1),
  buyTotal: map(2),
  viewSignToday: uint32(3),
  viewSignDay: uint32(4),
  viewDailys: map(5),
});
export type ShopInfo = RecordOf<typeof ShopInfo>;

/** Sequence gifts; endTime in server seconds. */
export const OrderGiftGroup = new MessageType('OrderGiftGroup', {
  groupId: uint32(1),
  endTime: uint32(2),
  gets: list(3, uint32),
});
export type OrderGiftGroup = RecordOf<typeof OrderGiftGroup>;
