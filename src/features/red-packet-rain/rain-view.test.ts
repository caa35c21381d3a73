import { expect, test } from 'vitest';
import { shownRewards } from './rain-view';

const rows = [5, 20, 40, 80, 120, 160, 200].map(condition => ({ condition }));

test.each([
  [0, [5, 20, 40, 80, 120], 0],
  [130, [20, 40, 80, 120, 160], 5],
  [999, [40, 80, 120, 160, 200], 20],
])('with %i packets the next reward is in sight', (total, shown, before) => {
  const page = shownRewards(rows, total);
  expect([page.rows.map(({ condition }) => condition), page.before]).toEqual([shown, before]);
});
