/*
 * Plays the sign-in days through: the view opens by itself, a day is taken, midnight brings
 * another, and an answer gets lost on the way. The second test sets the client's states by hand to
 * see when the entrance goes.
 */
import { expect, test } from 'vitest';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { isEntranceShown } from '#state/testing/entrance';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { closeReward, nextDay } from '#tests/play/paying';

test('each of the first seven days has a reward, also after a lost answer or past midnight', async () => {
  const play = await startPlay();
  play.unlock(Functions.SIGN_IN);
  // The server forgets the days, so that after the reload the player begins with the first one.
  Object.assign(play.player, { firstDays: undefined });
  await play.reload();
  await play.until(() => !!play.find('activitySignin/领取'), 'it shows by itself');
  await play.run(0.5);
  await play.tap('activitySignin/领取', 0.5);
  await closeReward(play);
  // Day 0 is taken. Days to come have no entry at all, so the record holds nothing else and no dot
  // is lit.
  expect([play.player.firstDays?.days, hasDot(Functions.SIGN_IN)]).toEqual([{ 0: 2 }, false]);
  await nextDay(play);
  expect(hasDot(Functions.SIGN_IN)).toBe(true);
  // The answer is lost after the tap, so the client can't mark the day from the reply and has to
  // learn of it in another way.
  play.server.faults.plan('connector.sevenSignHandler.onRequestSignReward', 'cut');
  await play.tap('activitySignin/领取', 0.5);
  await play.until(() => playerData.sevenSign[1] === 2, 'the day is known to be taken', 40);
  await play.run(1);
  expect(play.find('activitySignin/领取')).toBeUndefined();
  expectAgreement(play);
});

test('its entrance stays until the last day is taken', async () => {
  await startPlay();
  // Days 1 to 6 are missing here, and a missing day counts as left just like a waiting one, so the
  // entrance stays.
  playerData.sevenSign = { 0: 2 };
  expect(isEntranceShown(Functions.SIGN_IN)).toBe(true);
  playerData.sevenSign = { 0: 2, 1: 2, 2: 2, 3: 2, 4: 2, 5: 2, 6: 2 };
  expect(isEntranceShown(Functions.SIGN_IN)).toBe(false);
});
