import type { RoundRow } from './rows';

const BEFORE_FIRST = 10_000;

/** Stages counted from 1. */
export const stageNumber = (stageId: number): number => stageId - BEFORE_FIRST;

/** Plays up to the end of a round. There is a stage reward for each. */
export const playsUpTo = (rounds: readonly RoundRow[], round: number): number =>
  rounds.reduce((sum, row) => sum + (row.round <= round ? row.reward.length : 0), 0);

/** Stage rewards that a round brings up to a stage. Each round begins to count at a stage of its own. */
const earnedIn = ({ levelFirst, level }: RoundRow, stageId: number): number =>
  Math.max(0, Math.floor((stageNumber(stageId) - levelFirst) / level));

/** The same with those of the rounds before it. */
export const earnedAt = (rounds: readonly RoundRow[], row: RoundRow, stageId: number): number =>
  Math.min(playsUpTo(rounds, row.round), playsUpTo(rounds, row.round - 1) + earnedIn(row, stageId));

/** Stages until the round brings the next one. */
export const stagesToNext = (row: RoundRow, stageId: number): number =>
  row.levelFirst + (earnedIn(row, stageId) + 1) * row.level - stageNumber(stageId);
