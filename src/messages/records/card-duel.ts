import { list, record, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { ItemChange } from './item-change';
import { PlayerShow } from './player-show';

export const DuelCard = new MessageType('DuelCard', {
  // By which it is played.
  id: uint32(1),
  // Row of the card pool.
  cid: uint32(2),
  type: uint32(3),
  quality: uint32(4),
  dot: uint32(5),
  // With what the event of the round adds.
  edot: uint32(6),
});
export type DuelCard = RecordOf<typeof DuelCard>;

/** A duel as one of the two sees it. */
export const DuelDetail = new MessageType('DuelDetail', {
  // From 1.
  curRound: uint32(1),
  // Events, and for how many rounds the present one still holds.
  curBuff: uint32(2),
  nextBuff: uint32(3),
  buffRounds: uint32(4),
  selfCard: list(5, DuelCard),
  otherCard: list(6, DuelCard),
  // Rounds won.
  selfWon: uint32(7),
  otherWon: uint32(8),
  // When the round ends, in server seconds; absent against the computer.
  time: uint32(9),
  other: record(10, PlayerShow),
  // The activity that it belongs to.
  actId: uint32(11),
});
export type DuelDetail = RecordOf<typeof DuelDetail>;

/** A round that has been played, for one of the two. */
export const DuelRound = new MessageType('DuelRound', {
  round: uint32(1),
  selfCard: record(2, DuelCard),
  otherCard: record(3, DuelCard),
  // 1 for won, 2 for lost, 0 for neither.
  result: uint32(4),
  // The next round.
  detail: record(5, DuelDetail),
  // 1 after the last round, with the result of the duel and what it brings.
  end: uint32(6),
  isWin: uint32(7),
  rewards: list(8, ItemChange),
});
export type DuelRound = RecordOf<typeof DuelRound>;
