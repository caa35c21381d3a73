import { integer, list, map, record, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { FightRecord } from './fight-record';
import { PlayerShow, RankEntry } from './player-show';

/** A guild that holds a place. */
export const MapGuild = new MessageType('MapGuild', {
  guildId: uint32(1),
  name: string(2),
  guildFlag1: uint32(3),
  guildFlag2: uint32(4),
});
export type MapGuild = RecordOf<typeof MapGuild>;

/** A place as everybody sees it. Times in server seconds, 0 for none. */
export const MapCity = new MessageType('MapCity', {
  id: uint32(1),
  garrisonCount: uint32(2),
  guardCount: uint32(3),
  // Nothing while nobody holds it.
  guild: record(4, MapGuild),
  protectDt: uint32(5),
  resetDt: uint32(6),
  giveupDt: uint32(7),
  // Of the whole garrison.
  military: uint32(8),
});
export type MapCity = RecordOf<typeof MapCity>;

/** A troop on its way. */
export const MapMarch = new MessageType('MapMarch', {
  // One of `CrossGVGEventType`.
  type: uint32(1),
  player: record(2, PlayerShow),
  guildId: uint32(3),
  // Places that follow each other, with the seconds from each to the next.
  route: list(4, uint32),
  seconds: list(5, uint32),
  startDt: uint32(6),
});
export type MapMarch = RecordOf<typeof MapMarch>;

/** A tactic in use; `dt` is when it ends. */
export const TacticUse = new MessageType('TacticUse', { id: uint32(1), dt: uint32(2) });
export type TacticUse = RecordOf<typeof TacticUse>;

/** What changes about the player's guild on the map. */
export const mapGuildNews = {
  score: uint32(2),
  source: uint32(3),
  // Places where the guild gathers.
  targets: list(4, uint32),
  // Allied guilds, and those who want to be.
  friends: list(5, uint32),
  friendApplys: list(6, uint32),
  // Technology to level.
  technologys: map(7),
  tactics: list(8, TacticUse),
  // Tactic to times used.
  tacticsUse: map(9),
};

export const OwnMapGuild = new MessageType('OwnMapGuild', { birthCity: uint32(1), ...mapGuildNews });
export type OwnMapGuild = RecordOf<typeof OwnMapGuild>;

/** The player's troop, and what he has there. */
export const ownTroop = {
  cityId: uint32(1),
  military: uint32(2),
  score: uint32(3),
  // Personal supplies and action points.
  source: uint32(4),
  action: uint32(5),
};

/** Troops that come back all at once, and when. */
export const recovery = { militaryWait: uint32(10), militaryWaitEnd: uint32(11) };

/** Somebody in a mine. */
export const MineSlot = new MessageType('MineSlot', {
  pos: uint32(1),
  showInfo: record(2, PlayerShow),
  guildId: uint32(3),
  // How far he has dug.
  currEff: uint32(4),
});
export type MineSlot = RecordOf<typeof MineSlot>;

/** What somebody has dealt to a boss. */
export const BossHurt = new MessageType('BossHurt', {
  name: string(1),
  damage: integer(2),
  rank: uint32(3),
  guildName: string(4),
});
export type BossHurt = RecordOf<typeof BossHurt>;

/** A guild in the list of those with whom one can be allied. */
export const MapRival = new MessageType('MapRival', {
  ...MapGuild.fields,
  serverName: string(10),
  score: uint32(11),
  cities: uint32(12),
});
export type MapRival = RecordOf<typeof MapRival>;

/** A fight in which the player stood. */
export const MapFight = new MessageType('MapFight', {
  // One of `GvgFightRecordType`.
  type: uint32(1),
  cityId: uint32(2),
  dt: uint32(3),
  isWin: uint32(4),
  left: record(5, PlayerShow),
  right: record(6, PlayerShow),
  // What was left of their troops, and what they came with.
  leftTroop: list(7, uint32),
  rightTroop: list(8, uint32),
  // Only between players.
  record: record(9, FightRecord),
});
export type MapFight = RecordOf<typeof MapFight>;

export const TacticRecord = new MessageType('TacticRecord', {
  dt: uint32(1),
  guild: string(2),
  cityId: uint32(3),
  id: uint32(4),
});
export type TacticRecord = RecordOf<typeof TacticRecord>;

/** A row of a ranking of the season. */
export const MapRankEntry = new MessageType('MapRankEntry', { ...RankEntry.fields, guildId: uint32(40) });
export type MapRankEntry = RecordOf<typeof MapRankEntry>;
