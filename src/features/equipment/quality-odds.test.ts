/*
 * Checks which qualities a list of chances shows and how drop weights become fractions, on rows
 * that hold only the fields these functions read.
 */
import { expect, test } from 'vitest';
import { qualityOdds, shownOdds } from './quality-odds';
import type { BoxRow, QualityRow } from './rows';

/** Qualities from 1 up that a box drops, with equal chance. */
function shown(count: number, dropped: readonly number[]): number[] {
  const qualities = Array.from({ length: count }, (_, i) => ({ refId: i + 1 }) as QualityRow);
  // Qualities left out have no weight, which `qualityWeights` reads as 0, so they count as unable
  // to drop.
  const box = Object.fromEntries(dropped.map(quality => [`qualityWeight${quality}`, 1])) as unknown as BoxRow;
  return shownOdds(qualityOdds(qualities, box)).map(({ quality }) => quality.refId);
}
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

// Of 12 qualities with 8 and 9 dropping, 10 to 12 come after them; four of the nine places stay
// free, and 4 to 7 fill those.
test.each([
  { name: 'better ones fill the list', count: 12, dropped: [1, 2], expected: range(1, 9) },
  { name: 'then the next lower ones', count: 12, dropped: [10, 11, 12], expected: range(4, 12) },
  { name: 'and both where one side is short', count: 12, dropped: [8, 9], expected: range(4, 12) },
  { name: 'a wide range shows whole', count: 14, dropped: range(2, 12), expected: range(2, 12) },
  { name: 'there may be fewer than nine', count: 6, dropped: [3], expected: [3, 4, 5, 6, 1, 2].sort() },
])('$name', ({ count, dropped, expected }) => {
  expect(shown(count, dropped)).toEqual(expected);
});

test('chances are shares of all weights; at the highest level they are compared with themselves', () => {
  const qualities = [{ refId: 1 }, { refId: 2 }] as QualityRow[];
  const box = { qualityWeight1: 3, qualityWeight2: 1 } as Partial<BoxRow> as BoxRow;
  const next = { qualityWeight2: 5 } as Partial<BoxRow> as BoxRow;
  const rates = (after?: BoxRow) => qualityOdds(qualities, box, after).map(({ now, next }) => [now, next]);
  // 3 of 4 makes 0.75; in the next row quality 2 holds the whole weight, so it gets 1 and quality
  // 1 gets 0.
  expect(rates(next)).toEqual([
    [0.75, 0],
    [0.25, 1],
  ]);
  // An undefined `after` brings in the default, the current row itself.
  expect(rates()).toEqual([
    [0.75, 0.75],
    [0.25, 0.25],
  ]);
});
