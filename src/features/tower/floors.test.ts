/*
 * Checks the lowest of the three visible floors near the bottom, middle and top.
 */
import { expect, it } from 'vitest';
import { firstShown } from './floors';

it.each([
  [0, 0],
  [5, 4],
  [9, 8],
  [10, 8],
])('shows the floors around the player: %d of 10 cleared', (cleared, first) => {
  expect(firstShown(cleared, 10)).toBe(first);
});
