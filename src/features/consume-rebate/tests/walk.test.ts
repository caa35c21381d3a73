/*
 * Plays the rebate through with a running server: a payment, a claim on each tab, a repeated
 * claim, and a payment on the next day. Each step is checked in the client's own data, and after
 * the claims also against the server's record.
 */
import { expect, test } from 'vitest';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { closeReward, nextDay, payFor, startWith } from '#tests/play/paying';

const CONSUME = 100_001;

test('the rebate of the week is taken once, by days and by the sum', async () => {
  const play = await startWith(Functions.CONTINUOUS_PAY);
  await payFor(play, 30);
  await play.run(1);
  expect(playerData.activityRechargeData.consumeData).toMatchObject({ gapday: 1, recharge: 30 });
  void playerData.activityData.activityListView?.gotoActivity(CONSUME);
  await play.until(() => play.views().includes('activityConsume'), 'the rebate shows');
  await play.run(0.5);
  // The tabs keep separate lists of what is taken, so a claim on one must leave the other open.
  for (const tab of ['每日返利', '累充返利']) {
    await play.tap(`activityConsume/${tab}`, 0.3);
    await play.tap('activityConsume/领取', 0.5);
    await closeReward(play);
  }
  expect(playerData.activityRechargeData.consumeData).toMatchObject({ taskday: [1], taskrecharge: [1] });
  expect(playerData.actAlchemyData[CONSUME]).toEqual(play.player.activities[CONSUME]!.record);
  // Index 1 has been taken above, so asking again must bring nothing.
  const again = gameApi.activityApi.requestActivityGetReward(CONSUME, 1, 1);
  expect(await play.wait(again)).toBeFalsy();
  expectAgreement(play);

  await nextDay(play);
  await payFor(play, 6);
  await play.run(1);
  // The second day raises gapday to 2, and the sum goes on from the first: 30 + 6 = 36.
  expect(playerData.activityRechargeData.consumeData).toMatchObject({ gapday: 2, recharge: 36 });
});
