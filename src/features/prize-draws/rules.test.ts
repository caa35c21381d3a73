/*
 * Checks that `milestonePage` shows the page where the player is, or an earlier one with something
 * unclaimed.
 */
import { expect, test } from 'vitest';
import { milestonePage } from './rules';

const rows = [10, 20, 30, 40, 50, 60, 70, 80, 90, 100].map((times, id) => {
  return { id, times, group: 1, reward: [[1006, 1]] as const };
});

// At 60 draws the player is at index 5; with index 4 unclaimed, the first page shows, starting at
// 0.
test.each([
  ['at the beginning', 0, [], 0],
  ['on the first page', 15, [0], 0],
  ['beyond it, with one left there', 60, [0, 1, 2, 3], 0],
  ['beyond it, with all claimed', 60, [0, 1, 2, 3, 4], 50],
  ['all claimed of the first page, and at its end', 50, [0, 1, 2, 3, 4], 0],
  ['at the end', 120, rows.map(({ id }) => id), 50],
])('shows the milestones where something waits: %s', (_, totalNum, getRewards, start) => {
  const page = milestonePage(rows, { totalNum, getRewards });
  expect([page.start, page.page[0]!.times, page.page.length]).toEqual([start, start + 10, 5]);
});
