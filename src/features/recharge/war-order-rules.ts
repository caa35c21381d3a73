import type { WarOrderLevelRow, WarOrderRow } from './rows';

/** No war order has more boxes beyond its last level. */
export const MOST_BOXES = 20;
export const BOX_POINTS = 100;
const NO_BOXES = 3;

type Levels = readonly WarOrderLevelRow[];

/** Levels that the points suffice for. */
export const levelsReached = (levels: Levels, points: number): number =>
  levels.filter(row => row.effectConfig <= points).length;

export const hasBoxes = (row: WarOrderRow | undefined): boolean => row?.type !== NO_BOXES;

/** Each hundred points beyond the last level earn a box. */
export function boxesEarned(row: WarOrderRow | undefined, levels: Levels, points: number): number {
  const last = levels.at(-1);
  if (!last || !hasBoxes(row)) return 0;
  return Math.max(0, Math.floor((points - last.effectConfig) / BOX_POINTS));
}
