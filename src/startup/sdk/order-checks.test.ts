/*
 * Tests how pending orders are checked, against a simulated back end and a clock that the tests
 * move. Each test starts with two unpaid orders, sn-1 and sn-2, already recorded as pending. A
 * check then asks the back end, and the tests read the result from three places: the purchases
 * told to the tracker, the attribution reports and the stored list.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { createMaker, type Maker, payOrder } from '#server/maker/maker';
import { useFakeTime } from '#tests/hosts/fake-time';
import { type Run, startRun } from '#tests/hosts/sdk-run';
import { member } from './member';
import { checkOrderStatus, checkOrderStatusAgain, recordPendingOrder } from './order-checks';
import { fields } from './records';

const STATUS = '/v1/sdkOrder/orderPayStatus';

let maker: Maker;
let run: Run;
let purchases: number[];

useFakeTime();

beforeEach(() => {
  maker = createMaker();
  purchases = [];
  run = startRun({ kind: 'wechat', maker });
  // Both settings are needed: without reportPurchase or a known player, checkOrderStatus returns
  // before it queues anything.
  member.conversionTracker = { reportPurchase: amount => void purchases.push(amount) };
  member.trackerKnowsPlayer = true;
  for (const order_sn of ['sn-1', 'sn-2']) {
    maker.orders.set(order_sn, {
      order_sn,
      cp_trade_sn: order_sn,
      open_id: 'player',
      total_charge: 600,
      quantity: 60,
      product_id: '1',
      callback_url: '',
      paid: false,
    });
    recordPendingOrder({ order_sn }, { total_charge: '600' }, 'android');
  }
});

/**
 * Read from the host's storage and not from the module, so it shows what would outlast the run.
 */
const pending = () => Object.keys(fields(run.storage.get('order_status_list')));

/** What the advertising platform has been told since the last call. */
function attributions(): string[] {
  const told = maker.reports.filter(({ path }) => path.endsWith('/attribution'));
  // Emptied so that the next round of a loop sees its own reports alone.
  maker.reports = [];
  return told.map(({ body }) => `${body.callback_type} ${body.pay_order_sn}`);
}

async function check(trigger: 'show' | 'login'): Promise<void> {
  checkOrderStatus(trigger);
  // Moves no time, but lets the queued task and its replies finish before the test goes on.
  await vi.advanceTimersByTimeAsync(0);
}

describe('checkOrderStatus', () => {
  test('a paid order is reported once, even by two checks at a time', async () => {
    payOrder(maker, 'sn-1');
    // Not awaited, so the login check is requested while this one is still under way. sn-2 ends
    // with one show and one login check, below the limits of 4 and 2, and stays.
    checkOrderStatus('show');
    await check('login');
    expect(purchases).toEqual([600]);
    expect(pending()).toEqual(['sn-2']);
  });

  test.each([
    { trigger: 'show', checks: 4 },
    { trigger: 'login', checks: 2 },
  ] as const)('an unpaid order is given up with the $checks. $trigger check', async ({ trigger, checks }) => {
    // The count rises before the back end is asked, so the order is dropped by the very check that
    // reaches the limit: the fourth for show, the second for login.
    for (let i = 1; i < checks; i++) {
      await check(trigger);
      expect(attributions()).toEqual(['jrtt_pay_status_false sn-1', 'jrtt_pay_status_false sn-2']);
      expect(pending()).toEqual(['sn-1', 'sn-2']);
    }
    await check(trigger);
    expect(attributions()).toEqual([
      'jrtt_pay_status_false_delete sn-1',
      'jrtt_pay_status_false_delete sn-2',
    ]);
    expect(pending()).toEqual([]);
  });

  test('several unpaid orders share the next check', async () => {
    checkOrderStatusAgain();
    await vi.advanceTimersByTimeAsync(60_000);
    // Two orders in two rounds. Both ask for a later check, but the second request replaces the
    // first one's timer, so a single round follows after five seconds. That round asks for no
    // further one.
    expect(run.manners.optionsOf(STATUS)).toHaveLength(4);
    expect(pending()).toEqual(['sn-1', 'sn-2']);
  });

  test('an order that comes during a check stays', async () => {
    // Runs after each order is checked, while the loop still holds the list it read at the start.
    // sn-3 survives because keeping sn-2 reads the stored list anew.
    checkOrderStatus('login', () => {
      recordPendingOrder({ order_sn: 'sn-3' }, { total_charge: '100' }, 'ios');
    });
    await vi.advanceTimersByTimeAsync(0);
    expect(pending()).toEqual(['sn-1', 'sn-2', 'sn-3']);
  });

  test('failed checks are repeated until the fourth', async () => {
    run.manners.set(STATUS, 'refuse');
    const checked = vi.fn();
    checkOrderStatus('show', checked);
    await vi.advanceTimersByTimeAsync(60_000);
    // Only the first round reports here, since the repeated checks are started without a callback.
    expect(checked.mock.calls.map(([content, order]) => [content, order.order_sn])).toEqual([
      [{ status: false }, 'sn-1'],
      [{ status: false }, 'sn-2'],
    ]);
    expect(pending()).toEqual(['sn-1', 'sn-2']);
    const asked = run.manners.optionsOf(STATUS).length;
    await vi.advanceTimersByTimeAsync(60_000);
    // At the fourth failure the show count is 4 and no timer is set. The orders stay stored all
    // the same, because an error is no verdict on the payment.
    expect(run.manners.optionsOf(STATUS)).toHaveLength(asked);
  });

  test('nothing is asked before the tracker knows the player', async () => {
    member.trackerKnowsPlayer = false;
    await check('show');
    expect(run.manners.optionsOf(STATUS)).toEqual([]);
    expect(pending()).toEqual(['sn-1', 'sn-2']);
  });
});
