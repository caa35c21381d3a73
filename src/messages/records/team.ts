import { list, map, record, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

/** `friendType` is 1 for a friend of the player who is told. */
const TeamMemberInfo = new MessageType('TeamMemberInfo', { ...PlayerShow.fields, friendType: uint32(30) });
export type TeamMemberInfo = RecordOf<typeof TeamMemberInfo>;

export const TeamRecord = new MessageType('TeamRecord', {
  id: uint32(1),
  // Player id.
  leader: uint32(2),
  // 0: whoever applies is a member at once.
  approval: uint32(3),
  members: list(4, TeamMemberInfo),
  // JSON text of what the mode keeps with the team, such as its `copyLevel`.
  extraInfo: string(5),
});
export type TeamRecord = RecordOf<typeof TeamRecord>;

export const TeamMemberExtra = new MessageType('TeamMemberExtra', {
  // 1: ready.
  readyStatus: uint32(1),
  // From 1.
  seatPos: uint32(2),
});
export type TeamMemberExtra = RecordOf<typeof TeamMemberExtra>;

/** All that a member knows of his team. */
export const OwnTeam = new MessageType('OwnTeam', {
  team: record(1, TeamRecord),
  // By player id.
  extras: map(2, TeamMemberExtra),
  // Who has applied; for the leader alone.
  applies: list(3, PlayerShow),
  // Members who are there as copies of players.
  mirrorIds: list(4, uint32),
});
export type OwnTeam = RecordOf<typeof OwnTeam>;
