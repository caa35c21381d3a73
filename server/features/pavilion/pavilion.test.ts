/*
 * Plays the pavilion through the same requests as a client, moving the clock and the sign-in count
 * by hand to reach a later day.
 */
import { expect, it } from 'vitest';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { DAY } from '#startup/game-calendar';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';

it('gives goods and a sign-in for videos once a day, and begins again after the last round', () => {
  const play = startServerInProcess();
  const bob = new Friend(play, 'bob');
  unlock(bob.player, Functions.PAVILION);
  /** Whether each request was let through. */
  const asks = (...requests: (() => { errorCode?: number })[]) => requests.map(ask => !ask().errorCode);
  const goods = (id: number) => () => bob.ask('connector.shopHandler.viewDailyGet', { id });
  const sign = () => bob.ask('connector.shopHandler.viewSign', {});
  const info = () => bob.ask('connector.shopHandler.getShopInfo', {}).shopInfo;
  // The second claim of 1 is refused as a repeat, 5 because it is not offered that day, and the
  // second sign-in because one a day is allowed.
  expect(asks(goods(1), goods(1), goods(5), sign, sign)).toEqual([true, false, false, true, false]);
  expect(info()).toMatchObject({ viewSignToday: 1, viewSignDay: 1, viewDailys: { 1: 1 } });
  // Set directly, which saves playing through 31 days.
  bob.player.pavilion.signs = 31;
  play.clock.advance(DAY * 1000);
  // The new day clears the daily claims but not the total.
  expect(info()).toMatchObject({ viewSignDay: 31 });
  expect(asks(goods(1))).toEqual([true]);
  expect(sign().rewards).toMatchObject([{ itemId: 1003, amount: 20 }]);
});
