import { list, map, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** How far a player is with one pool of summons. What is counted by the day begins anew with it. */
export const SummonPool = new MessageType('SummonPool', {
  type: uint32(1),
  total_record: uint32(2),
  // By quality, the draws until one of it comes for certain.
  quality: map(3),
  day_cost_item: uint32(4),
  day_cost_rmb: uint32(5),
  day_wish: uint32(6),
  day_ad: uint32(7),
  // Free ones of today, by their size: 1 or 10.
  day_free: map(8),
  wish: list(9, uint32),
  // Milestones that have been taken, by the draws that they ask for.
  great_rewards: list(10, uint32),
});
export type SummonPool = RecordOf<typeof SummonPool>;
