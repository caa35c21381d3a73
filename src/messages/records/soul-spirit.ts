import { int32, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** Fight seats are -1 to -3, bag seats count from 1. */
export const SoulSpirit = new MessageType('SoulSpirit', {
  slot: int32(1),
  soulId: uint32(2),
  level: uint32(3),
  exp: uint32(4),
});
export type SoulSpirit = RecordOf<typeof SoulSpirit>;
