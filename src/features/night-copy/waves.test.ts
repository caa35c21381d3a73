/*
 * Checks how a camp is split into waves and how drops are shared among bags, both as plain
 * functions without a fight.
 */
import { expect, test } from 'vitest';
import { distributeFruits, wavesOf } from './waves';

test('a camp comes in up to three waves, small groups at once', () => {
  const sizes = (count: number) => wavesOf([[1001, 5, count]]).map(([entry]) => entry?.[2]);
  // Up to two come together. From three on a wave takes a third, rounded up: 5 gives 2, 2 and the
  // 1 left.
  expect([1, 2, 3, 4, 5, 9].map(sizes)).toEqual([[1], [2], [1, 1, 1], [2, 2], [2, 2, 1], [3, 3, 3]]);
  expect(
    wavesOf([
      [1001, 5, 3],
      [2001, 6, 1],
    ]),
  ).toEqual([
    [
      [1001, 5, 1],
      [2001, 6, 1],
    ],
    [[1001, 5, 1]],
    [[1001, 5, 1]],
  ]);
});

test('drops are divided evenly, and nothing is lost', () => {
  const sharesOf = (amounts: number[], count?: number) =>
    distributeFruits(
      amounts.map((amount, itemId) => ({ itemId, amount })),
      count,
    ).map(({ fruits }) => fruits.map(({ amount }) => amount).join());
  expect(sharesOf([12])).toEqual(['3', '3', '2', '2', '2']);
  // Each item is dealt from the first bag on, so the single second item joins the 2 there.
  expect(sharesOf([7, 1])).toEqual(['2,1', '2', '1', '1', '1']);
  expect(sharesOf([3], 5)).toEqual(['1', '1', '1', '', '']);
  expect(sharesOf([3], 0)).toEqual([]);
});
