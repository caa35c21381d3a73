/*
 * Pays on the bench and follows the dot, the page and the server's list of taken steps through one
 * day and into the next.
 */
import { expect, test } from 'vitest';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { closeReward, nextDay, openPage, payFor, startWith } from '#tests/play/paying';

test('each step of what is paid in a day is rewarded once', async () => {
  const play = await startWith(Functions.TOTAL_RECHARGE);
  expect(hasDot(Functions.TOTAL_RECHARGE)).toBe(false);
  await payFor(play, 30);
  await play.run(1);
  expect(hasDot(Functions.TOTAL_RECHARGE)).toBe(true);
  await openPage(play, Functions.TOTAL_RECHARGE, '累充：30元');
  // The 30 paid reach two steps; once both are claimed, the dot goes out.
  for (let i = 0; i < 2; i++) {
    await play.tap('homeEnterLevel3View/领取', 0.5);
    await closeReward(play);
  }
  expect([play.player.paidSteps?.taken.length, hasDot(Functions.TOTAL_RECHARGE)]).toEqual([2, false]);
  expectAgreement(play);

  await nextDay(play);
  // The new day empties the list, and a payment of 6 is then enough to light the dot again.
  expect(playerData.totalRechargeData.totalRechargeGets).toEqual([]);
  await payFor(play, 6);
  await play.run(1);
  expect(hasDot(Functions.TOTAL_RECHARGE)).toBe(true);
});
