/*
 * Checks the rewards for payments on days in a row, from the run that is reported to the claims it
 * allows.
 */
import { expect, it } from 'vitest';
import { refusesToPayers, startPaying as start } from '#server/testing/payer';

refusesToPayers([
  ['a day in a row that is not reached', 'connector.playerHandler.getRechargeReward', { day: 3 }],
]);

it('gives for the longest run of days, so that a day without a payment takes nothing away', () => {
  // The gap on the fourth day leaves runs of 3 and 1, and the longer one counts.
  const { ask } = start(6, 6, 6, 0, 6);
  expect(ask('connector.playerHandler.getRechargeInfo', {}).day).toBe(3);
  const claim = (day: number) => ask('connector.playerHandler.getRechargeReward', { day }).errorCode ?? 0;
  expect([claim(3), claim(3) > 0, claim(4) > 0]).toEqual([0, true, true]);
});
