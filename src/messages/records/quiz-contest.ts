import { list, record, string, uint32 } from '#messages/fields';
import { MessageType, type RecordOf } from '#messages/message-type';
import { PlayerShow } from './player-show';

/** The player in the quiz. */
export const QuizSelf = new MessageType('QuizSelf', {
  // 1 for right, 0 for wrong, anything else for no side.
  option: uint32(1),
  // 1 while he is out.
  failed: uint32(2),
  // Right answers.
  score: uint32(3),
});

/** How far the quiz is. */
export const QuizBasic = new MessageType('QuizBasic', {
  // 0: none is on, 1: it begins soon, 2: a question, 3: its answer, 4: between two rounds, 5: over.
  status: uint32(1),
  // From 1.
  round: uint32(2),
  // From 1; 0 before the first of the round.
  question: uint32(3),
  questionId: uint32(4),
  // Of all rounds.
  questionTotal: uint32(5),
  // One entry: the questions of a round.
  roundFinalQuestion: list(6, uint32),
  // All times follow from this one, in server seconds.
  lastTime: uint32(7),
  selfInfo: record(8, QuizSelf),
});
export type QuizBasic = RecordOf<typeof QuizBasic>;

export const QuizSide = new MessageType('QuizSide', { playerIdList: list(1, uint32) });

export const QuizGuild = new MessageType('QuizGuild', {
  name: string(1),
  score: uint32(2),
  flag1: uint32(3),
  flag2: uint32(4),
  leader: record(5, PlayerShow),
});
export type QuizGuild = RecordOf<typeof QuizGuild>;

export const QuizPlayer = new MessageType('QuizPlayer', {
  showInfo: record(1, PlayerShow),
  score: uint32(2),
});
export type QuizPlayer = RecordOf<typeof QuizPlayer>;
