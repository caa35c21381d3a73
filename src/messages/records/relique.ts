import { map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const ReliqueInfo = new MessageType('ReliqueInfo', {
  // Slot to level, relic to star.
  idLvs: map(1),
  idStars: map(2),
  // JSON text: plan id to its relic ids by slot.
  allGroup: string(3),
  allGroupName: map(4, string),
  setGroupId: uint32(5),
  minCount: uint32(6),
  score: uint32(7),
});
export type ReliqueInfo = RecordOf<typeof ReliqueInfo>;
