/*
 * Plays through the pavilion as a player would: sign in for a video, take a free good, and see the
 * dot go out. Then it asks for the state of another shop, whose answer must leave the pavilion's
 * own sign-in and dot as they were.
 */
import { expect, test } from 'vitest';
import { gameApi, MsgCode } from '#startup/game-api';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';

test('videos bring goods and a sign-in for each day', async () => {
  const play = await startPlay();
  play.unlock(Functions.PAVILION);
  play.unlock(Functions.MANOR);
  await play.reload();
  await play.run(1);
  expect(hasDot(Functions.PAVILION)).toBe(true);
  await play.tap('toxiang', 0.3);
  await play.tap('观影阁', 0.5);
  await play.tap('btn_sign', 0.5);
  await play.tap('rewardView/close', 0.3);
  expect([play.player.pavilion.signs, play.text('label_time')]).toEqual([1, '本轮已签到：1天']);
  await play.tap('每日商店', 0.3);
  await play.tap('免费', 0.5);
  await play.tap('rewardView/close', 0.3);
  // The dot needs both steps: it goes out after the sign-in and the day's good are taken.
  expect([play.player.pavilion.goods.length, hasDot(Functions.PAVILION)]).toEqual([1, false]);
  // Other shops count for themselves.
  const answer = gameApi.shopApi.onManorShopInfo();
  await play.run(1);
  // The answer must have arrived before the next check means anything.
  expect((await answer).code).toBe(MsgCode.OK);
  expect([playerData.pavilionData.getCurDaySignState(), hasDot(Functions.PAVILION)]).toEqual([1, false]);
  expectAgreement(play);
});
