/*
 * Checks the joining arithmetic with a tiny pet table, given out of order so that the sorting is
 * tested too.
 */
import { expect, test } from 'vitest';
import type { PetRow } from '../rows';
import { compoundPreview } from './compound';

/** One pet of each quality, and a second one of the last. The id is the quality. */
const pets = [7, 3, 1, 2, 5, 4, 6].map(quality => ({ id: quality, quality }) as PetRow);
// Sorted behind the first pet of quality 7, so it falls off the end of the ladder.
pets.push({ id: 8, quality: 7 } as PetRow);

// `held` maps ids to amounts; the others are pairs of id and amount. 25 of quality 1 make 5 of
// quality 2, which make 1 of quality 3.
test.each([
  { name: 'too few', held: { 1: 4 }, cost: [], result: [] },
  { name: 'what is over stays', held: { 1: 12 }, cost: [[1, 10]], result: [[2, 2]] },
  { name: 'new ones count for the next step', held: { 1: 25 }, cost: [[1, 25]], result: [[3, 1]] },
  {
    name: 'a step may use up more than it gets',
    held: { 1: 5, 2: 4 },
    cost: [
      [1, 5],
      [2, 4],
    ],
    result: [[3, 1]],
  },
  { name: 'the last quality is that without stars', held: { 6: 7 }, cost: [[6, 5]], result: [[7, 1]] },
  { name: 'and ends the way', held: { 7: 9 }, cost: [], result: [] },
])('$name', ({ held, cost, result }) => {
  const amounts: Record<number, number | undefined> = held;
  const preview = compoundPreview(pets, id => amounts[id] ?? 0);
  const pairs = (items: { itemId: number; amount: number }[]) =>
    items.map(({ itemId, amount }) => [itemId, amount]);
  expect([pairs(preview.syncCostPet), pairs(preview.synNewPet)]).toEqual([cost, result]);
});
