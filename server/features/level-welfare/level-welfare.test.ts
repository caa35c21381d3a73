/*
 * Claims level rewards at level 20 and checks which ones are paid and remembered.
 */
import { expect, it } from 'vitest';
import { asks } from '#server/testing/asks';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';

it('pays for a level once, and only when it is reached', () => {
  const bob = new Friend(startServerInProcess(), 'bob');
  const claim = (id: number) => () => bob.ask('connector.playerHandler.lvRewardGet', { id });
  bob.player.info.level = 20;
  // The second claim of 1 fails as a repetition, 3 and 99 are refused too, and neither leaves an
  // id in the list below.
  expect(asks(claim(1), claim(1), claim(2), claim(3), claim(99))).toEqual([true, false, true, false, false]);
  expect(bob.ask('connector.playerHandler.lvRewardInfo', {}).gets).toBe('1,2');
});
