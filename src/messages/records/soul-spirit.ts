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

/** `count` calls of a type are free. */
export const SoulCallInfo = new MessageType('SoulCallInfo', { type: uint32(1), count: uint32(2) });
export type SoulCallInfo = RecordOf<typeof SoulCallInfo>;

/** A sprite that the player has had; as long as the status is 0, its reward waits. */
export const SoulCollected = new MessageType('SoulCollected', { soulId: uint32(1), status: uint32(2) });
export type SoulCollected = RecordOf<typeof SoulCollected>;
