import { list, record, uint32, uint64 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { FighterRecord } from './fight-record';

/** Whether a member of a team only helps: 1 if so. */
export const AssistInfo = new MessageType('AssistInfo', { memberId: uint32(1), assistStatus: uint32(2) });
export type AssistInfo = RecordOf<typeof AssistInfo>;

const MemberFightInfo = new MessageType('MemberFightInfo', {
  playerInfo: record(1, FighterRecord),
  hurtDamage: uint64(2),
});

/** A fight that a team has won. `fightTime` is what was left of it, in seconds. */
export const TeamCopyWin = new MessageType('TeamCopyWin', {
  copyType: uint32(1),
  copyLevel: uint32(2),
  scoreLevel: uint32(3),
  fightTime: uint32(4),
  memberFightInfo: list(5, MemberFightInfo),
});
export type TeamCopyWin = RecordOf<typeof TeamCopyWin>;
