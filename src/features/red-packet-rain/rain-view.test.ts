import { expect, test } from 'vitest';
import { shareOf, shownRewards } from './rain-view';

const rows = [5, 20, 40, 80, 120, 160, 200].map(condition => ({ condition }));

test.each([
  [0, [5, 20, 40, 80, 120], 0, 0],
  [130, [20, 40, 80, 120, 160], 5, 0.7625],
  [999, [40, 80, 120, 160, 200], 20, 1],
])('with %i packets the next reward is in sight', (total, shown, before, share) => {
  const page = shownRewards(rows, total);
  expect([page.rows.map(({ condition }) => condition), page.before]).toEqual([shown, before]);
  expect(shareOf(total, page.rows, page.before)).toBeCloseTo(share);
});
