import { int32, list, record, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { RankEntry } from './player-show';

/** A place on the ladder of the arena; `rank` counts from 1, and is 0 for who has none. */
export const ArenaEntry = new MessageType('ArenaEntry', {
  rank: uint32(1),
  score: uint32(2),
  showInfo: record(3, RankEntry),
});
export type ArenaEntry = RecordOf<typeof ArenaEntry>;

/** A past fight of the player. `targetId` and `dtMill` are the keys of its record. */
export const ArenaReport = new MessageType('ArenaReport', {
  targetId: uint32(1),
  dtMill: uint32(2),
  // In server seconds.
  time: uint32(3),
  showInfo: record(4, RankEntry),
  // 1 when the player was the one who attacked, and when he has won.
  isAttack: uint32(5),
  isWin: uint32(6),
  scoreAdd: int32(7),
});
export type ArenaReport = RecordOf<typeof ArenaReport>;

/** Of the arena across servers. `value` are points; a robot has a `serverId` of 0 and its strength in `valueStr`. */
export const CrossArenaInfo = {
  // The player's grade, from 1.
  stage: uint32(1),
  // 1 when he is registered for the next season.
  status: uint32(2),
  list: list(3, RankEntry),
  fightIds: list(4, uint32),
  lastRank: uint32(5),
  lastScore: uint32(6),
  // Grading fights, those that he has won, and whom he meets in the next one.
  fight: uint32(7),
  win: uint32(8),
  robot: record(9, RankEntry),
  selfInfo: record(10, RankEntry),
  selfRank: uint32(11),
  totalLen: uint32(12),
  // Of the present or last season, in server seconds.
  openTime: uint32(13),
  closeTime: uint32(14),
  nextOpenTime: uint32(15),
};

/** Points of both sides after a fight of an arena, and what it has changed. */
export const FightScores = {
  selfScore: uint32(11),
  selfAdd: int32(12),
  enemyScore: uint32(13),
  enemyAdd: int32(14),
};
