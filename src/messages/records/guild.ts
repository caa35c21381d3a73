import { integer, list, record, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

export const GuildMember = new MessageType('GuildMember', {
  uid: uint32(1),
  // One of `__GuildPosType`.
  pos: uint32(2),
  // The whole number as text.
  fight: string(3),
  // When he left the game, in server seconds; 0 or less while he is there.
  lasttime: integer(4),
  showInfo: record(5, PlayerShow),
  // What he has given the guild in experience, today and ever.
  today: uint32(6),
  total: uint32(7),
});
export type GuildMember = RecordOf<typeof GuildMember>;

/** A guild. Lists of guilds leave out the members, and so do the news of one's own. */
export const GuildInfo = new MessageType('GuildInfo', {
  gid: uint32(1),
  name: string(2),
  level: uint32(3),
  // Towards the next level.
  exp: uint32(4),
  memberNum: uint32(5),
  memberList: list(6, GuildMember),
  notice: string(7),
  // Ids of `guildFlagRef`: the ground and the sign; 0 for the first of each.
  flag1: uint32(8),
  flag2: uint32(9),
  // 1: whoever has the level is a member at once.
  autoapply: uint32(10),
  autoapplyLevel: uint32(11),
  // 1 while the player's own application waits.
  applying: uint32(12),
  // Of its president.
  leader: string(13),
});
export type GuildInfo = RecordOf<typeof GuildInfo>;

/** Somebody who wants to join. */
export const GuildApplicant = new MessageType('GuildApplicant', {
  uid: uint32(1),
  name: string(2),
  lv: uint32(3),
  head: string(4),
  headF: uint32(5),
  roleType: uint32(6),
});
export type GuildApplicant = RecordOf<typeof GuildApplicant>;

/** A member's timer that the others may shorten. */
export const GuildHelpEntry = new MessageType('GuildHelpEntry', {
  uid: uint32(1),
  // The timer, by its cycle counter.
  type: uint32(2),
  // 1 once the player has helped.
  help: uint32(3),
  // Helps it has had.
  hc: uint32(4),
  name: string(5),
  head: string(6),
  headF: uint32(7),
  showInfo: record(8, PlayerShow),
});
export type GuildHelpEntry = RecordOf<typeof GuildHelpEntry>;

/** A timer that has ended sooner by the help of others. */
export const GuildHelpLog = new MessageType('GuildHelpLog', {
  type: uint32(1),
  // Seconds that were saved.
  time: uint32(2),
  nameList: list(3, string),
  // Server seconds at which it ended.
  stime: uint32(4),
});
export type GuildHelpLog = RecordOf<typeof GuildHelpLog>;
