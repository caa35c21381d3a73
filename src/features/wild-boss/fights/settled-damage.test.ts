/*
 * Checks that blows dealt out over ten seconds are whole, never negative and add up to the settled
 * total.
 */
import { expect, test } from 'vitest';
import { SettledDamage } from './settled-damage';

// With a total of 3 each blow takes at least 1, so the first three use it up and the others show
// 0.
test.each([
  ['one blow a second', 1_234_567, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]],
  ['several at once', 1000, [1, 1, 1, 5, 5, 9]],
  ['hardly any', 3, [0.1, 0.2, 0.3, 0.4, 0.5]],
])('%s: what is shown adds up to what is settled', (_name, total, moments) => {
  const settled = new SettledDamage(() => total, 10);
  const blows = moments.map(moment => settled.blow(moment));
  blows.push(settled.lastBlow());
  expect(blows.every(blow => blow >= 0 && Number.isInteger(blow))).toBe(true);
  expect(blows.reduce((sum, blow) => sum + blow, 0)).toBe(total);
  expect([settled.left, settled.blow(10)]).toEqual([0, 0]);
});

test('blows from before the server has told of the damage show nothing, and later ones make up for them', () => {
  let total = 0;
  const settled = new SettledDamage(() => total, 10);
  expect(settled.blow(2)).toBe(0);
  total = 1000;
  // Half the time makes 500 of 1000 due.
  expect([settled.blow(5), settled.lastBlow()]).toEqual([500, 500]);
});
