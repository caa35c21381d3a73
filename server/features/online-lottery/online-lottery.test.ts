/*
 * Checks that the wheel is even and that its limits hold. The record is deleted before each of the
 * many spins, as otherwise the wait would refuse them.
 */
import { expect, it } from 'vitest';
import { tables } from '#server/tables';
import { startPaying as start } from '#server/testing/payer';

const SPIN = 'connector.onlineRewardsHandler.requestOnlineReward';

it('lets each place of the wheel win as often as the others, five times a day and not at once', () => {
  const { ask, player } = start();
  const wins = tables.onlineRewardsRef!.map(() => 0);
  for (let i = 0; i < 4000; i++) {
    delete player.lottery;
    wins[(ask(SPIN, {}) as { id: number }).id - 1]!++;
  }
  // With eight places, 4000 spins make 500 for each on average.
  for (const count of wins) expect(Math.abs(count - 500)).toBeLessThan(100);
  expect(ask(SPIN, {}).errorCode).toBeGreaterThan(0);
  const rested = player.lottery!.rewardTime - 600;
  // With the wait over, only the number decides: a fifth spin is given, a sixth refused.
  player.lottery = { rewardNum: 4, rewardTime: rested };
  expect(ask(SPIN, {}).errorCode ?? 0).toBe(0);
  player.lottery = { rewardNum: 5, rewardTime: rested };
  expect(ask(SPIN, {}).errorCode).toBeGreaterThan(0);
});
