/*
 * Checks, over many random splits, that piles are whole, at most four and add up to the amount.
 */
import { expect, it } from 'vitest';
import { andomSplit } from './amount-split';

it.each([0, 1, 2, 3, 4, 5, 7, 100, 12_345])('scatters %d into piles that hold all of it', amount => {
  for (let i = 0; i < 200; i++) {
    const piles = andomSplit(amount);
    expect(piles.reduce((sum, pile) => sum + pile, 0)).toBe(amount);
    // For 0 this leaves only an empty list.
    expect(piles.every(pile => pile >= 1 && Number.isInteger(pile))).toBe(true);
    expect(piles.length).toBeLessThanOrEqual(4);
  }
});
