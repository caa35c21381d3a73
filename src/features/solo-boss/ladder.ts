import type { WildBossConfigRow } from '#features/wild-boss/rows';

/** How often a day each boss can be beaten. */
export const TRIES = 2;

/** Wins of today, by bosses. */
export type UseTimes = Readonly<Record<number, number>>;

export const triesLeft = (bossId: number, used: UseTimes): number => Math.max(0, TRIES - (used[bossId] ?? 0));

/** Those that a sweep beats: everybody below the player who has yet to be beaten today. */
export const sweepable = (bossIds: readonly number[], highest: number, used: UseTimes): number[] =>
  bossIds.filter(id => id <= highest && triesLeft(id, used) > 0);

/** He has come far enough for the sweep; a card can unlock it, too. */
export const hasEarnedSweep = (
  { soloBossSweepUnlock: [boss] }: WildBossConfigRow,
  highest: number,
): boolean => boss !== -1 && highest >= boss;
