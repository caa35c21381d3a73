import type { ItemPair } from '#state/public-def/items';

export interface MinigameTaskRow {
  id: number;
  group: number;
  name: string;
  /** What is counted, from 1, and how much of it is asked for. */
  condit: readonly [kind: number, target: number];
  reward: readonly ItemPair[];
}

export const progressOf = ({ condit: [kind] }: MinigameTaskRow, progress: readonly number[]): number =>
  progress[kind - 1] ?? 0;

/** What can be claimed comes first, what has been claimed last. */
export function inOrder(
  rows: readonly MinigameTaskRow[],
  claimed: readonly number[],
  progress: readonly number[],
): MinigameTaskRow[] {
  const placeOf = (row: MinigameTaskRow) => {
    if (claimed.includes(row.id)) return 2;
    return progressOf(row, progress) >= row.condit[1] ? 0 : 1;
  };
  return rows.toSorted((a, b) => placeOf(a) - placeOf(b) || a.id - b.id);
}

/** Whether a reward waits. */
export const hasTaskLeft = (
  rows: readonly MinigameTaskRow[],
  claimed: readonly number[],
  progress: readonly number[],
): boolean => rows.some(row => !claimed.includes(row.id) && progressOf(row, progress) >= row.condit[1]);
