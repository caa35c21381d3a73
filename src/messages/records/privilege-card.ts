import { uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** Times in server seconds. */
export const PrivilegeCard = new MessageType('PrivilegeCard', {
  cardId: uint32(1),
  // 1 while the card is in force.
  effect: uint32(2),
  buyTime: uint32(3),
  // When its daily rewards were taken last.
  buyReward: uint32(4),
  buyCount: uint32(5),
});
export type PrivilegeCard = RecordOf<typeof PrivilegeCard>;
