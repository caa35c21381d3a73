import { integer, map, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';

/** A player as others see him. */
export const PlayerShow = new MessageType('PlayerShow', {
  id: uint32(1),
  name: string(2),
  level: uint32(3),
  role_type: uint32(4),
  // Look kind to look id.
  skins: map(5),
  head: string(6),
  sex: uint32(7),
  fightScore: string(8),
  serverId: uint32(9),
  serverName: string(10),
  guildName: string(11),
  guildFlag1: uint32(12),
  guildFlag2: uint32(13),
  guildPos: uint32(14),
  // The frame of his head, in messages that leave out `skins`.
  headF: uint32(15),
});
export type PlayerShow = RecordOf<typeof PlayerShow>;

/** A row of a ranking, numbered past the fields of a player. valueStr joins several numbers by commas. */
export const RankEntry = new MessageType('RankEntry', {
  ...PlayerShow.fields,
  value: integer(30),
  valueStr: string(31),
});
export type RankEntry = RecordOf<typeof RankEntry>;

/** Id, kind, level and star of something that a player shows. */
export const ShowEntry = new MessageType('ShowEntry', {
  id: uint32(1),
  type: uint32(2),
  value: uint32(3),
  valueEx: uint32(4),
});
export type ShowEntry = RecordOf<typeof ShowEntry>;
