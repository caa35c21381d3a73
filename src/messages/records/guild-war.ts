import { integer, list, map, record, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

/** When the parts of a war week begin, in server seconds. Rounds bear the numbers of their weekdays. */
const warTimes = {
  start_time: uint32(10),
  match_round_2: uint32(12),
  match_round_3: uint32(13),
  match_round_4: uint32(14),
  match_round_5: uint32(15),
  match_round_6: uint32(16),
  wait_round_2: uint32(22),
  wait_round_3: uint32(23),
  wait_round_4: uint32(24),
  wait_round_5: uint32(25),
  wait_round_6: uint32(26),
  fight_round_2: uint32(32),
  fight_round_3: uint32(33),
  fight_round_4: uint32(34),
  fight_round_5: uint32(35),
  fight_round_6: uint32(36),
  reward_round_2: uint32(42),
  reward_round_3: uint32(43),
  reward_round_4: uint32(44),
  reward_round_5: uint32(45),
  reward_round_6: uint32(46),
  end_time: uint32(50),
};

export const GuildWarDetail = new MessageType('GuildWarDetail', {
  // Of the areas that meet, from 1; -1 while the guild takes no part.
  crossGroup: integer(1),
  canPlayer: uint32(2),
  // 1 while the player stands on a road.
  inRoad: uint32(3),
  ...warTimes,
});
export type GuildWarDetail = RecordOf<typeof GuildWarDetail>;

/** The guilds of the day, `l_` the own one, with how many stand on the top, middle and bottom road. */
export const GuildWarAllocation = new MessageType('GuildWarAllocation', {
  l_guildId: uint32(1),
  // 0 without an opponent.
  r_guildId: uint32(2),
  r_guildName: string(3),
  l_serverName: string(4),
  r_serverName: string(5),
  my_road: uint32(6),
  l_up: uint32(7),
  l_mid: uint32(8),
  l_down: uint32(9),
  r_up: uint32(10),
  r_mid: uint32(11),
  r_down: uint32(12),
});
export type GuildWarAllocation = RecordOf<typeof GuildWarAllocation>;

/** One duel: 1 the own side has won, 2 the opposing one. */
export const RoadDuel = new MessageType('RoadDuel', { status: uint32(1) });
export type RoadDuel = RecordOf<typeof RoadDuel>;

/** The fight of a road, a duel each minute. */
export const RoadFight = new MessageType('RoadFight', { round: uint32(1), fight: list(2, RoadDuel) });
export type RoadFight = RecordOf<typeof RoadFight>;

/** An artifact that a member has won. The bonus is in thousandths of a percent. */
export const PlacedArtifact = new MessageType('PlacedArtifact', {
  id: uint32(1),
  lv: uint32(2),
  add: uint32(3),
});
export type PlacedArtifact = RecordOf<typeof PlacedArtifact>;

/** What a member has placed on a road. */
export const ArtifactPlacement = new MessageType('ArtifactPlacement', {
  uid: uint32(1),
  road: uint32(2),
  time: uint32(3),
  total_add: uint32(4),
  showInfo: record(5, PlayerShow),
  // His own artifact: its level, and what it adds.
  normal: map(6),
  gList: list(7, PlacedArtifact),
});
export type ArtifactPlacement = RecordOf<typeof ArtifactPlacement>;

export const WarGuild = new MessageType('WarGuild', {
  rank: uint32(1),
  name: string(2),
  serverName: string(3),
  score: uint32(4),
  flag1: uint32(5),
  flag2: uint32(6),
});
export type WarGuild = RecordOf<typeof WarGuild>;

/** Who beat the most others on a day; `value` is how many. */
export const WarHero = new MessageType('WarHero', {
  name: string(1),
  value: uint32(2),
  role_type: uint32(3),
  skins: map(4),
});
export type WarHero = RecordOf<typeof WarHero>;

/** The result of a war day: a status of 1 for won, 2 for lost, 3 for a bye. */
export const WarDayResult = new MessageType('WarDayResult', {
  list: list(1, WarHero),
  status: uint32(2),
  kill: uint32(3),
  roundScore: uint32(4),
  totalScore: uint32(5),
  open_dt: uint32(6),
});
export type WarDayResult = RecordOf<typeof WarDayResult>;

/** The best fighter of a week, which is a round of its season. */
export const WarLegend = new MessageType('WarLegend', {
  season: uint32(1),
  round: uint32(2),
  uid: uint32(3),
  serverId: uint32(4),
  roleType: uint32(5),
  head: string(6),
  sName: string(7),
  fight: integer(8),
  score: uint32(9),
});
export type WarLegend = RecordOf<typeof WarLegend>;
