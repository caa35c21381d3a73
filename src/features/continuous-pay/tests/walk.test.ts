/*
 * Claims the reward of a first day while the answer to the claim is cut off, and checks that
 * client and server still come to agree. A payment on the next day then has to lengthen the row
 * without touching what was taken.
 */
import { expect, test } from 'vitest';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { nextDay, payFor, startWith } from '#tests/play/paying';

test('a payment counts for the days in a row, whose reward is not lost with its answer', async () => {
  const play = await startWith(Functions.CONTINUOUS_PAY);
  expect(hasDot(Functions.CONTINUOUS_PAY)).toBe(false);
  await payFor(play, 30);
  await play.run(1);
  expect(hasDot(Functions.CONTINUOUS_PAY)).toBe(true);
  sysData.sysFuncOpen.goHome(Functions.CONTINUOUS_PAY);
  await play.until(() => play.views().includes('continuousPayView'), 'the days show');
  await play.run(0.5);
  // Planned before the tap, so that it meets the request which the tap sends.
  play.server.faults.plan('connector.playerHandler.getRechargeReward', 'cut');
  await play.tap('continuousPayView/领取', 0.5);
  // The dot goes out once the client's record no longer has a claimable day.
  await play.until(() => !hasDot(Functions.CONTINUOUS_PAY), 'it is known that the day has been taken', 40);
  expect(play.player.continuousPay).toEqual([1]);
  expectAgreement(play);

  await nextDay(play);
  await payFor(play, 6);
  await play.run(1);
  // Two days are reached and only day 1 is taken, which leaves day 2 to be claimed.
  expect(playerData.activityRechargeData.continuousPay).toMatchObject({ day: 2, list: [1] });
});
