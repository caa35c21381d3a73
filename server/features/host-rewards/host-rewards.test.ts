/*
 * Plays several days as one friend, to check that starts are counted by day and place, and that a
 * reward needs enough days and is given once.
 */
import { expect, it } from 'vitest';
import { asks } from '#server/testing/asks';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';

it('rewards starts from the side bar and the desktop, by the days on which they were made', () => {
  const process = startServerInProcess();
  const bob = new Friend(process, 'bob');
  const enter = (loginType: number) => bob.ask('connector.playerHandler.ttLoginInfo', { loginType });
  const claim = (loginType: number, day: number) => () =>
    bob.ask('connector.playerHandler.ttLoginReward', { loginType, day });
  enter(0);
  expect(asks(claim(1, 1), claim(2, 1), claim(0, 1))).toEqual([false, false, false]);
  enter(1);
  for (let day = 1; day <= 3; day++) {
    enter(2);
    // The second start on the same day adds nothing, so the desktop count follows the loop while
    // the side bar stays at 1.
    expect(enter(2)).toMatchObject({ day_1: 1, day_2: day });
    process.clock.advance(DAY * 1000);
  }
  // Three desktop days are enough for the reward of day 3, not for that of day 7.
  expect(asks(claim(1, 1), claim(1, 1), claim(2, 3), claim(2, 7))).toEqual([true, false, true, false]);
  expect(enter(0)).toMatchObject({ reward_1: '1', reward_2: '2' });
});
