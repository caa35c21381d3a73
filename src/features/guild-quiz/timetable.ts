import type { GuildParameters } from '#features/guild/rows';
import './rows';

type Rules = Pick<GuildParameters, 'AnsweringWaitingTime' | 'AnsweringTime' | 'IntermediateWaitingTime'>;

/** Seconds in which the answer is shown. */
const CHECK = 5;

/** Where somebody is in the quiz, in server seconds. */
export interface QuizTimes {
  roundStartTime: number;
  readyEndtime: number;
  /** Before the first round there is no question yet, and its times are missing. */
  startTime: number;
  endTime: number;
  responseStartTime: number;
  responseEndTime: number;
  cleanStartTime: number;
  cleanEndTime: number;
}

/** Rounds and questions count from 1; `perRound` holds how many questions a round has. */
export function quizTimes(
  { AnsweringWaitingTime, AnsweringTime, IntermediateWaitingTime }: Rules,
  lastTime: number,
  perRound: readonly number[],
  round: number,
  question: number,
): Pick<QuizTimes, 'roundStartTime' | 'readyEndtime'> & Partial<QuizTimes> {
  const oneQuestion = AnsweringTime + CHECK;
  const oneRound = perRound.reduce((sum, count) => sum + oneQuestion * count, 0);
  const readyEndtime = lastTime + AnsweringWaitingTime;
  const roundStartTime = readyEndtime + Math.max(0, round - 1) * (IntermediateWaitingTime + oneRound);
  if (round === 0 && question === 0) return { roundStartTime, readyEndtime };
  const startTime = roundStartTime + (question - 1) * oneQuestion;
  const responseEndTime = startTime + AnsweringTime;
  const endTime = responseEndTime + CHECK;
  return {
    roundStartTime,
    readyEndtime,
    startTime,
    endTime,
    responseEndTime,
    responseStartTime: startTime,
    cleanStartTime: responseEndTime,
    cleanEndTime: endTime,
  };
}

export const QuizStatus = { none: 0, soon: 1, question: 2, answer: 3, pause: 4, over: 5 } as const;
export type QuizStatus = (typeof QuizStatus)[keyof typeof QuizStatus];
