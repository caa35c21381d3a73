/*
 * Checks offers that depend on payments, and the wheel, by asking the server as a player would.
 * The payments of past days are written straight into the player, so no order has to be paid for.
 * Refusals are checked by the error and, for the offers in the table, by the bag staying as it
 * was.
 */
import { expect, it } from 'vitest';
import type { RouteName } from '#messages/routes';
import { dayNumber } from '#startup/game-calendar';
import { rechargeType } from '#state/public-def/recharge';
import { tables } from '../tables';
import { Friend } from '../testing/friend';
import { startServerInProcess } from '../testing/in-process';

const SPIN = 'connector.onlineRewardsHandler.requestOnlineReward';

/** Somebody who has paid so much on each of the last days, today among them. */
function start(...payments: number[]) {
  const process = startServerInProcess();
  const friend = new Friend(process, 'ann');
  const today = dayNumber(process.server.now);
  friend.player.info.level = 20;
  // The last number falls on today: of four payments the first lies three days back.
  friend.player.payments = Object.fromEntries(
    payments.map((yuan, i) => [today + 1 - payments.length + i, yuan]),
  );
  return friend;
}

const order = (type: rechargeType, typeId: number) => ({ type, typeId });

it.each<[what: string, route: RouteName, body: object]>([
  ['a day in a row that is not reached', 'connector.playerHandler.getRechargeReward', { day: 3 }],
  ['a step of the day that is not reached', 'connector.shopHandler.foreverExpenseReward', { id: 2 }],
  ['a gift behind a closed one', 'connector.shopHandler.orderGiftReward', { id: 104 }],
  ['a gift for money as if it were free', 'connector.shopHandler.orderGiftReward', { id: 102 }],
  ['a locked gift for money', 'connector.shopHandler.rechargeCreate', order(rechargeType.orderGift, 102)],
  [
    'what follows a gift that is bought too seldom',
    'connector.shopHandler.shopBuy',
    { shopId: 44_102, times: 1 },
  ],
])('who asks for %s gets nothing', (_, route, body) => {
  // The day without a payment leaves two days in a row at most, so the reward for day 3 is out of
  // reach.
  const { ask, player } = start(6, 0, 6, 6);
  ask('connector.shopHandler.orderGiftInfo', {});
  // Copied, since the server may change the player's items in place.
  const before = structuredClone(player.items);
  expect(ask(route, body as never).errorCode).toBeGreaterThan(0);
  expect(player.items).toEqual(before);
});

it('gives for the longest run of days, so that a day without a payment takes nothing away', () => {
  const { ask } = start(6, 6, 6, 0, 6);
  // The run up to today is one day long, but the longest is three, and that one counts.
  expect(ask('connector.playerHandler.getRechargeInfo', {}).day).toBe(3);
  const claim = (day: number) => ask('connector.playerHandler.getRechargeReward', { day }).errorCode ?? 0;
  // Day 3 is given once and refused the second time; day 4 was never reached.
  expect([claim(3), claim(3) > 0, claim(4) > 0]).toEqual([0, true, true]);
});

it('lets each place of the wheel win as often as the others, five times a day and not at once', () => {
  const { ask, player } = start();
  const wins = tables.onlineRewardsRef!.map(() => 0);
  for (let i = 0; i < 4000; i++) {
    // Without its record the player has neither a wait nor a used spin, so each round is accepted.
    delete player.lottery;
    wins[(ask(SPIN, {}) as { id: number }).id - 1]!++;
  }
  for (const count of wins) expect(Math.abs(count - 500)).toBeLessThan(100);
  // The last spin of the loop has left its record, so another one right after it comes too early.
  expect(ask(SPIN, {}).errorCode).toBeGreaterThan(0);
  const rested = player.lottery!.rewardTime - 600;
  // Four spins with the wait over still allow a fifth; the record with five below allows none.
  player.lottery = { rewardNum: 4, rewardTime: rested };
  expect(ask(SPIN, {}).errorCode ?? 0).toBe(0);
  player.lottery = { rewardNum: 5, rewardTime: rested };
  expect(ask(SPIN, {}).errorCode).toBeGreaterThan(0);
});
