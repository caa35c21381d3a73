import { map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

export const SkillInfo = new MessageType('SkillInfo', {
  skillIdLvs: map(1),
  skillIdStar: map(2),
  // JSON text: group id to the skill id of each slot, 0 for an empty one.
  allGroup: string(3),
  skillGroupId: uint32(4),
  groupNames: map(5, string),
  // Recommended set to the number of its skills that has been rewarded.
  collectGets: map(6),
});
export type SkillInfo = RecordOf<typeof SkillInfo>;
