/*
 * Checks which five rewards are shown for a total, and how far the bar is then filled.
 */
import { expect, test } from 'vitest';
import { shareOf } from '#ui/kit/track';
import { MARKS, shownRewards } from './rain-view';

const rows = [5, 20, 40, 80, 120, 160, 200].map(condition => ({ condition }));

// For 130, a quarter of the way from 120 (0.71) to 160 (0.92) gives 0.7625.
test.each([
  [0, [5, 20, 40, 80, 120], 0, 0],
  [130, [20, 40, 80, 120, 160], 5, 0.7625],
  [999, [40, 80, 120, 160, 200], 20, 1],
])('with %i packets the next reward is in sight', (total, shown, before, share) => {
  const page = shownRewards(rows, total);
  const goals = page.rows.map(({ condition }) => condition);
  expect([goals, page.before]).toEqual([shown, before]);
  expect(shareOf(total, goals, page.before, MARKS)).toBeCloseTo(share);
});
