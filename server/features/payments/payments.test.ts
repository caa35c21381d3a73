/*
 * Follows orders from request to delivery. The first test runs where the money comes by a timer;
 * the other two set `hasPlatform`, so that no payment happens until they call `orderPaid`
 * themselves and can choose how late it is.
 */
import { expect, test } from 'vitest';
import { orderPaid } from '#server/features/payments/index';
import { HandClock } from '#server/hand-clock';
import { GameServer } from '#server/server';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';

const { ItemIdGoldEx } = ItemIdStatic;
const PACK = { type: rechargeType.shopGift, typeId: 202 };
const CREATE = 'connector.shopHandler.rechargeCreate';
const VOUCHERS = 'connector.shopHandler.buyByGoldEx';

test('what can be had once is paid for once, by money or by vouchers', () => {
  const process = startServerInProcess();
  const { ask, player } = new Friend(process, 'ann');
  player.items[ItemIdGoldEx] = 100;
  const first = ask(CREATE, PACK);
  expect(first.id).toBeGreaterThan(0);
  // Asking again returns the open order instead of making a second one.
  expect(ask(CREATE, PACK)).toMatchObject({ id: first.id, price: first.price });
  expect(ask(VOUCHERS, PACK).errorCode).toBeGreaterThan(0);
  // The refusal came before any voucher was spent.
  expect(player.items[ItemIdGoldEx]).toBe(100);
  // The money comes by itself.
  process.clock.advance(2000);
  // Now the order is paid but not collected, which blocks both ways of buying.
  expect(ask(CREATE, PACK).errorCode).toBeGreaterThan(0);
  expect(ask(VOUCHERS, PACK).errorCode).toBeGreaterThan(0);
  expect(ask('connector.shopHandler.rechargeGet', { id: first.id! }).rewards).not.toEqual([]);
  // The order has left the book, so this refusal comes from the goods themselves.
  expect(ask(CREATE, PACK).errorCode).toBeGreaterThan(0);
  // The key is a day number, so it is read back from the record. A single entry with the price
  // shows that the payment was counted once.
  expect([player.purchases.total[PACK.typeId], player.payments]).toEqual([
    1,
    { [Object.keys(player.payments!)[0]!]: first.price },
  ]);
});

test('an order that nobody pays lapses, yet late money still brings the goods', () => {
  const clock = new HandClock();
  const server = new GameServer({ clock: clock.server, hasPlatform: true });
  const { ask, player } = new Friend({ server, clock }, 'ann');
  const { id: first = 0 } = ask(CREATE, PACK);
  clock.advance(9 * 60_000);
  // After 9 minutes the order is within the 10 for which it stands in the way.
  expect(ask(CREATE, PACK).id).toBe(first);
  clock.advance(2 * 60_000);
  // After 11 minutes it has lapsed, and the new order gets a higher number.
  expect(ask(CREATE, PACK).id).toBeGreaterThan(first);
  // The lapsed order is still in the book, where unpaid ones stay for seven days.
  orderPaid(server, first);
  ask('connector.shopHandler.rechargeGet', { id: first });
  expect(player.purchases.total[PACK.typeId]).toBe(1);
});

test('goods that come late use up nothing of the day on which they come', () => {
  const clock = new HandClock();
  const server = new GameServer({ clock: clock.server, hasPlatform: true });
  const { ask, player } = new Friend({ server, clock }, 'ann');
  player.info.level = 60;
  const daily = { type: rechargeType.shopGift, typeId: 207 };
  // The hours lie between order and payment; collection follows at once.
  const boughtAfter = (hours: number) => {
    const { id = 0 } = ask(CREATE, daily);
    clock.advance(hours * 3_600_000);
    orderPaid(server, id);
    expect(ask('connector.shopHandler.rechargeGet', { id }).rewards).not.toHaveLength(0);
    return [player.purchases.limit[daily.typeId], player.purchases.total[daily.typeId]];
  };
  // Paid a day late, the pack counts in the total but not against the limit. The second one, paid
  // at once, counts in both.
  expect(boughtAfter(24)).toEqual([undefined, 1]);
  expect(boughtAfter(0)).toEqual([1, 2]);
});
