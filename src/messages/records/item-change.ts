import { integer, string, uint32, uint64 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** What a reply gives or takes, with what the player then holds. */
export const ItemChange = new MessageType('ItemChange', {
  itemId: uint32(1),
  // Negative or 0 for a cost.
  amount: integer(2),
  newAmount: integer(3),
  // The role's level after a change of experience.
  newAmountEx: uint32(4),
  // Unique pieces: 1 for one that came, with its record as JSON text in context; else primaryKey has gone.
  status: uint32(5),
  context: string(6),
  primaryKey: uint64(7),
});
export type ItemChange = RecordOf<typeof ItemChange>;

export const BagItem = new MessageType('BagItem', {
  itemId: uint32(1),
  amount: integer(2),
});
export type BagItem = RecordOf<typeof BagItem>;
