/*
 * Tests the winding way through the gifts: which arrows are drawn beside them and which gifts are
 * open. Five gifts stand as 1 2, then 4 3 read backwards, then 5, so the way is 1, 2, 4, 3, 5.
 */
import { expect, test } from 'vitest';
import type { OrderGiftRow } from '#features/shop/rows';
import { arrowsAt, isGiftOpen } from './way';

test.each([
  [1, ['right']],
  [2, ['right', '']],
  [4, ['right', 'down', '', 'left']],
  [5, ['right', 'down', 'down', 'left', 'right']],
])('arrows lead along %i gifts', (count, arrows) => {
  // The names of the flags that are true are joined, so an empty string marks the gift where the
  // way ends. With four gifts that is index 2, as the second line runs to the left.
  const shown = arrows.map((_, index) => {
    const at = Object.entries(arrowsAt(index, count)).filter(([, isShown]) => isShown);
    return at.map(([name]) => name).join();
  });
  expect(shown).toEqual(arrows);
});

test('gifts open along the arrows, when what they ask for is reached', () => {
  const gifts = [1, 2, 3, 4, 5].map((id): OrderGiftRow => ({ id, group: 1, type: 0, rewards: [] }));
  // Gift 4 is the third on the way. It alone asks for something, so the answer given by isReached
  // matters for it and no other.
  gifts[3]!.open = [[105, 6]];
  const open = (taken: number[], isReached = true) =>
    gifts.filter(gift => isGiftOpen(gift, gifts, taken, () => isReached)).map(({ id }) => id);
  // With 1 and 2 taken, gift 4 opens when its condition holds and stays shut when it doesn't; 3
  // has to wait for 4.
  expect([open([]), open([1]), open([1, 2], false), open([1, 2])]).toEqual([[1], [1, 2], [1, 2], [1, 2, 4]]);
  expect(open([1, 2, 4, 3])).toEqual([1, 2, 3, 4, 5]);
});
