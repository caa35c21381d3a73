import { list, record, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

/** Two players of one round. An id of 0 is an empty side. */
export const TournamentMatch = new MessageType('TournamentMatch', {
  opponentlist: list(1, uint32),
  // Who is there, without gaps: behind an empty first side the second player comes first. Matches across servers have none.
  sprooflist: list(2, PlayerShow),
  // For each session that was fought, 0 when the first side has won it and 1 when the second has.
  resultlist: list(3, uint32),
});
export type TournamentMatch = RecordOf<typeof TournamentMatch>;

export const TournamentRound = new MessageType('TournamentRound', {
  round: uint32(1),
  opponentlist: list(2, TournamentMatch),
});
export type TournamentRound = RecordOf<typeof TournamentRound>;

/** The bracket of one career or, across servers, of one group. */
export const TournamentGroup = new MessageType('TournamentGroup', {
  group: uint32(1),
  roundlist: list(2, TournamentRound),
  // Of groups across servers, whose matches name nobody.
  playerlist: list(3, PlayerShow),
});
export type TournamentGroup = RecordOf<typeof TournamentGroup>;

/** `process` is how far he has come: 0 the last eight, 1 the last four, 2 the final, 3 champion. */
export const Finalist = new MessageType('Finalist', {
  id: uint32(1),
  name: string(2),
  head: string(3),
  roleType: uint32(4),
  process: uint32(5),
});
export type Finalist = RecordOf<typeof Finalist>;

/** A place of the qualifying rounds; `rank` is 0 for who takes no part. */
export const QualifyEntry = new MessageType('QualifyEntry', {
  rank: uint32(1),
  name: string(2),
  score: uint32(3),
});
export type QualifyEntry = RecordOf<typeof QualifyEntry>;

/** How many have guessed so, and whether the player is one of them. */
export const GuessCount = new MessageType('GuessCount', {
  assistType: uint32(1),
  assistCount: uint32(2),
  selfAssistCount: uint32(3),
});
export type GuessCount = RecordOf<typeof GuessCount>;

export const GuessPlayer = new MessageType('GuessPlayer', {
  playerId: uint32(1),
  playerName: string(2),
  playerHead: string(3),
  roleType: uint32(4),
  serverId: uint32(5),
  playerPower: string(6),
  assistInfo: list(7, GuessCount),
});
export type GuessPlayer = RecordOf<typeof GuessPlayer>;

export const GuessServer = new MessageType('GuessServer', {
  serverId: uint32(1),
  serverName: string(2),
  playerList: list(3, GuessPlayer),
  assistInfo: list(4, GuessCount),
});
export type GuessServer = RecordOf<typeof GuessServer>;

export const CrossFinalist = new MessageType('CrossFinalist', {
  playerInfo: record(1, PlayerShow),
  winCount: uint32(2),
  winScore: uint32(3),
});
export type CrossFinalist = RecordOf<typeof CrossFinalist>;

/** Of the match that is on: 0 for none, 1 or 2 for a side, and how many stand behind each. */
export const RoundSupport = new MessageType('RoundSupport', { option: uint32(1), assists: list(2, uint32) });
