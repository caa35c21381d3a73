import type { RoundRow } from './rows';

const BEFORE_FIRST = 10_000;

/** Stages counted from 1. */
export const stageNumber = (stageId: number): number => stageId - BEFORE_FIRST;

/** Plays up to the end of a round. There is a stage reward for each. */
export const playsUpTo = (rounds: readonly RoundRow[], round: number): number =>
  rounds.reduce((sum, row) => sum + (row.round <= round ? row.reward.length : 0), 0);

/** Stage rewards that are earned on reaching a stage. */
export const earnedAt = ({ levelFirst, level }: RoundRow, stageId: number, most: number): number =>
  Math.min(most, Math.max(0, Math.floor((stageNumber(stageId) - levelFirst) / level)));
