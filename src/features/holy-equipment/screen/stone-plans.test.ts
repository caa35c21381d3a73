/*
 * Checks how stones are shared out, for one position and for all of them. The first table runs the
 * same need through both single-position functions, so that reaching and surpassing can be
 * compared. The second feeds small sets of positions to the planner, with a made-up table of
 * costs.
 */
import { expect, test } from 'vitest';
import { planForAll, type Stones, stonesBeyond, stonesFor } from './stone-plans';

/**
 * A need of 250 thus takes three weak stones, or two weak and one strong.
 */
const WORTH: Stones = [100, 1000];

test.each<[what: string, need: number, held: Stones, enough: Stones, beyond: Stones]>([
  ['weak stones suffice', 250, [5, 9], [3, 0], [3, 0]],
  ['strong ones make up for the rest', 250, [2, 9], [2, 1], [2, 1]],
  ['just reached is not surpassed', 300, [5, 9], [3, 0], [4, 0]],
  ['all of them are too few', 9999, [2, 3], [2, 3], [2, 3]],
  ['only strong ones', 50, [0, 2], [0, 1], [0, 1]],
  ['the experience is there, but has not been counted yet', -40, [5, 1], [1, 0], [1, 0]],
])('%s', (_, need, held, enough, beyond) => {
  expect([stonesFor(need, held, WORTH), stonesBeyond(need, held, WORTH)]).toEqual([enough, beyond]);
});

/**
 * Each level up to 6 costs 200; beyond that there is no row, which the planner takes as the end.
 */
const rowOf = (level: number) => (level <= 6 ? { exp: 200 } : undefined);

test.each<[what: string, positions: [pos: number, level: number, exp: number][], held: Stones, plan: object]>(
  [
    [
      'the lowest positions first, each by one level',
      [
        [4, 5, 0],
        [2, 3, 100],
        [1, 3, 0],
      ],
      [9, 0],
      { 1: [2, 0], 2: [1, 0] },
    ],
    [
      'what lifts nobody goes into the next in line',
      [
        [1, 3, 0],
        [2, 3, 0],
      ],
      [3, 0],
      { 1: [2, 0], 2: [1, 0] },
    ],
    [
      'one that is a level ahead comes before those behind it in the row',
      [
        [2, 3, 0],
        [1, 4, 0],
        [3, 4, 0],
      ],
      [9, 0],
      { 2: [2, 0], 1: [2, 0] },
    ],
    ['nobody beyond the last level', [[1, 6, 0]], [9, 9], {}],
  ],
)('one key: %s', (_, positions, held, plan) => {
  const candidates = positions.map(([pos, level, exp]) => ({ pos, level, exp }));
  const planned = planForAll(candidates, held, WORTH, rowOf);
  // Keyed by position, so the order of the plan itself is not compared.
  expect(Object.fromEntries(planned.map(({ pos, stones }) => [pos, stones]))).toEqual(plan);
});
