/*
 * Plays purchases from the tap to the delivered goods, with the game server, the platform's host
 * and the clock all faked. `startShop` answers the requests of `gameApi`, and `play` starts a
 * platform that pays through the shop's maker, logs in and records what the ports are told. A
 * payment that goes through shows in `shop.delivered`, but the buyer's callback hears of it when
 * the test calls `collect`, which stands for the server's notice. Answers come by timer, so a test
 * has to advance or settle the time before it looks.
 */
import { describe, expect, test, vi } from 'vitest';
import { createMaker, type Maker } from '#server/maker/maker';
import { settle, useFakeTime } from '#tests/hosts/fake-time';
import type { Manner } from '#tests/hosts/manners';
import { startPlatform } from '#tests/hosts/platform-run';
import { gameApi, MsgCode } from '../game-api';
import { cvSdk } from '../platform/cv-sdk';
import { type Delivery, PayMgr, type PurchaseRequest } from './pay-mgr';
import { usePorts } from './ports';

const CREATE = 'connector.shopHandler.rechargeCreate';
const VOUCHERS = 'connector.shopHandler.buyByGoldEx';

useFakeTime();

/**
 * Row 1 in `play` costs 6 and takes no vouchers, so a plain `buy()` goes the way of an order.
 */
const OFFER: PurchaseRequest = { type: 8, rechargeId: 1, typeId: 5, typeIdEx: 2, productName: '战令' };

/** The shop of the game server: orders, and the goods of those that the maker's platform calls paid. */
function startShop() {
  const shop = {
    orders: [] as { id: number; type: number; typeId: number; typeIdEx: number }[],
    delivered: [] as number[],
    requests: [] as string[],
    answers: 'all' as 'all' | 'none',
    /** Milliseconds. */
    delay: 100,
    price: 6,
    refuses: false,
    maker: createMaker({ deliver: ({ cp_trade_sn }) => void shop.delivered.push(Number(cp_trade_sn)) }),
  };
  vi.spyOn(gameApi, 'request').mockImplementation(((
    route: string,
    body: never,
    callback: (r: object) => void,
  ) => {
    shop.requests.push(route);
    // Numbers start at 1, and an order is kept even if its answer gets lost. The order after a
    // lost one is therefore number 2.
    const order = { id: shop.orders.length + 1, ...(body as PurchaseRequest & { typeIdEx: number }) };
    if (route === CREATE) shop.orders.push(order);
    const reply =
      route === CREATE ? { id: order.id, price: shop.price, url: 'https://pay' } : { typeId: order.typeId };
    // Whether to answer, time out or refuse is decided when the delay is over, so a test can still
    // change it after the tap. The price and the delay are those of the moment of the request.
    setTimeout(() => {
      if (shop.answers === 'none') callback({ code: MsgCode.TIME_OUT, msg: 'time out' });
      else if (shop.refuses) callback({ code: MsgCode.ERROR, data: { errorCode: 500 } });
      else callback({ code: MsgCode.OK, data: reply });
    }, shop.delay);
  }) as never);
  return shop;
}

async function play(
  kind: 'wechat' | 'bytedance',
  maker: Maker,
  storage = new Map<string, unknown>(),
  device: object = {},
) {
  // A second call stands for a restart of the program: timers of the run before must not fire into
  // the new one.
  vi.clearAllTimers();
  const { run, seen } = startPlatform(kind, { maker, storage, sdk: cvSdk, ...device });
  cvSdk.login(() => {});
  await settle();
  const events: string[] = [];
  const taken: unknown[] = [];
  let vouchers = 0;
  let confirm = () => {};
  // The index is the `rechargeId`. Rows 3 and 4 have prices that must be refused, and an id past
  // the end finds no row.
  usePorts({
    findRecharge: id =>
      [
        undefined,
        { price: 6, voucher: 0 },
        { price: 6, voucher: 1 },
        { price: -6, voucher: 1 },
        { price: 0.5, voucher: 0 },
      ][id],
    vouchers: () => vouchers,
    // The question stays open until the test confirms it, so a test can also confirm twice.
    confirmVouchers: (price, confirmed) => {
      events.push(`pay ${price} vouchers?`);
      confirm = confirmed;
    },
    takeGoods: ({ type, typeId }) => void taken.push([type, typeId]),
    emit: event => void events.push(event),
  });
  const payMgr = new PayMgr();
  return {
    run: run!,
    storage,
    payMgr,
    events,
    taken,
    seen,
    hold: (amount: number) => {
      vouchers = amount;
    },
    // Looks the callback up when called. Handing out `confirm` itself would pass on the empty
    // function it holds at this point.
    confirm: () => confirm(),
    /** Gives the numbers of the orders, or the codes, that the feature hears of. */
    buy(offer: Partial<PurchaseRequest> = {}) {
      const heard: (number | undefined)[] = [];
      // A failure is heard as its code. Success has a falsy code and gives the `rechargeId`, which
      // `collect` sets to the order's number; a reply to vouchers has none and is heard as
      // undefined.
      payMgr.pay({ ...OFFER, ...offer }, ({ code, data }) => heard.push(code || data?.rechargeId));
      return heard;
    },
  };
}

/** What the home screen does with a paid order. */
function collect(payMgr: PayMgr, shop: ReturnType<typeof startShop>, id: number) {
  const { type, typeId } = shop.orders[id - 1]!;
  // The answer does not name the order. Here its price row does, so that each can be told from the others.
  const data = { type, typeId, rechargeId: id, rewards: [] };
  payMgr.onRechargeSuccessReissue({ code: MsgCode.OK, data } as Delivery, id);
}

describe.each([
  { kind: 'wechat', pay: 'requestMidasPayment' },
  { kind: 'bytedance', pay: 'requestGamePayment' },
] as const)('an order on $kind', ({ kind, pay }) => {
  test.each<{ call: string; manner: Manner }>([
    { call: pay, manner: 'answer' },
    { call: pay, manner: 'twice' },
    { call: pay, manner: 'broken' },
    { call: '/v1/clientNotify/clientPayCallBack', manner: 'lost' },
  ])('is paid and delivered once ($call: $manner)', async ({ call, manner }) => {
    const shop = startShop();
    const { run, payMgr, buy, events } = await play(kind, shop.maker);
    run.manners.set(call, manner);
    const heard = buy();
    await settle();
    expect(shop.delivered).toEqual([1]);
    // The maker has paid out, yet the view hears nothing: the platform's answer is not the
    // delivery.
    expect(heard).toEqual([]);
    collect(payMgr, shop, 1);
    // The first notice has removed the purchase, so the repeated one finds nothing to call.
    collect(payMgr, shop, 1);
    expect(heard).toEqual([1]);
    expect(events).toEqual(['RechargeSuccess']);
    expect(run.manners.optionsOf(pay)).toHaveLength(1);
  });

  test('outlives the program', async () => {
    const shop = startShop();
    const before = await play(kind, shop.maker);
    before.run.manners.set(pay, 'lost');
    before.buy();
    await vi.advanceTimersByTimeAsync(2000);

    // The storage is all that the new run gets from the old one. Its `PayMgr` starts with an empty
    // list, so the notice finds no purchase and emits no event.
    const { payMgr, events } = await play(kind, shop.maker, before.storage);
    expect(shop.delivered).toEqual([1]);
    collect(payMgr, shop, 1);
    expect(events).toEqual([]);
  });

  test('whose creation was not heard of costs nothing, and the next one is paid', async () => {
    const shop = startShop();
    const { run, buy, payMgr } = await play(kind, shop.maker);
    shop.answers = 'none';
    const first = buy();
    await settle();
    // The time-out drops the purchase before any payment is asked for. That is why the second tap
    // is not held back, and why order 2 is the one delivered.
    expect(run.manners.optionsOf(pay)).toEqual([]);
    shop.answers = 'all';
    const second = buy();
    await settle();
    expect(shop.delivered).toEqual([2]);
    collect(payMgr, shop, 2);
    expect([first, second]).toEqual([[], [2]]);
  });
});

describe('purchases at the same time', () => {
  // In the slow case the second tap comes at 11 s and the answer at 12 s. The order has no number
  // yet, and it counts as under way because the connection is still the same.
  test.each([
    { between: 'nothing', delay: 100, wait: 0, forgets: false },
    { between: '11 seconds on a slow network', delay: 12_000, wait: 11_000, forgets: false },
    { between: 'a view that was closed', delay: 3000, wait: 1000, forgets: true },
  ])('two taps are one purchase; between them: $between', async ({ delay, wait, forgets }) => {
    const shop = startShop();
    const { buy, payMgr, run, seen } = await play('wechat', shop.maker);
    shop.delay = delay;
    const first = buy();
    await vi.advanceTimersByTimeAsync(wait);
    // This takes away the callback but keeps the purchase, so the next tap joins it instead of
    // ordering again.
    if (forgets) payMgr.deleteCallback(OFFER);
    const second = buy();
    await settle();
    expect(shop.delivered).toEqual([1]);
    expect(run.manners.optionsOf('requestMidasPayment')).toHaveLength(1);
    expect(seen).toEqual(['tip 正在支付，请稍候', 'wait', 'go on']);
    collect(payMgr, shop, 1);
    // The later tap replaces the callback of the earlier one, so one delivery is heard once, by
    // the second view.
    expect([first, second]).toEqual([[], [1]]);
  });

  test('what is paid is not ordered again before its goods have come, whatever the cashier says', async () => {
    const shop = startShop();
    const { buy, payMgr, run } = await play('wechat', shop.maker);
    const payments = () => run.manners.optionsOf('requestMidasPayment').length;
    // The second tap comes 5 s after the first, well within the 60 s for which a paid order blocks
    // another of the same offer.
    for (let i = 0; i < 2; i++) {
      buy();
      await vi.advanceTimersByTimeAsync(5000);
    }
    expect([shop.delivered, payments()]).toEqual([[1], 1]);
    collect(payMgr, shop, 1);
    // The notice has removed the purchase, so the same offer can be ordered anew.
    buy();
    await vi.advanceTimersByTimeAsync(5000);
    expect(payments()).toBe(2);
  });

  test.each([
    { kind: 'wechat', road: {}, opens: 'openCustomerServiceConversation' },
    { kind: 'bytedance', road: { strategy: 2 }, opens: 'openWebview' },
  ] as const)(
    'who has been led out of the game to pay can try again: $kind',
    async ({ kind, road, opens }) => {
      const shop = startShop();
      shop.maker.road = road;
      const { buy, run } = await play(kind, shop.maker, new Map(), {
        system: { platform: 'ios', system: 'iOS 17.1' },
      });
      // The second round gets through because the first order no longer counts as open, although
      // its goods have not come and the connection is unchanged.
      for (const count of [1, 2]) {
        buy();
        await vi.advanceTimersByTimeAsync(2000);
        expect(run.manners.optionsOf(opens)).toHaveLength(count);
      }
    },
  );

  test('a login that ends before the answer leaves the offer free', async () => {
    const shop = startShop();
    const { buy } = await play('wechat', shop.maker);
    // Swallows one request: it reaches neither the shop's list nor its timer. The second tap thus
    // becomes order 1.
    vi.mocked(gameApi.request).mockReturnValueOnce(new Promise(() => {}));
    buy();
    // Another socket means another connection. A purchase without a number that was placed on the
    // old one can get no answer, so it stops blocking.
    gameApi.gameSocket = {} as never;
    buy();
    gameApi.gameSocket = undefined;
    await settle();
    expect(shop.delivered).toEqual([1]);
  });

  test('a cancelled purchase makes way for the next one', async () => {
    const shop = startShop();
    const { buy, run, payMgr } = await play('wechat', shop.maker);
    run.manners.set('requestMidasPayment', 'refuse');
    const first = buy();
    await settle();
    run.manners.set('requestMidasPayment', 'answer');
    const second = buy();
    await settle();
    // Both orders are for the same goods, and the order number alone decides whose callback is
    // called. The refused one stays in the list, waiting.
    collect(payMgr, shop, 2);
    collect(payMgr, shop, 2);
    expect([first.length, second.length]).toEqual([0, 1]);
    // The host was wrong, and the first one is delivered after all.
    collect(payMgr, shop, 1);
    expect(first).toEqual([1]);
  });

  test('orders of another game server with the same number are other orders', async () => {
    const shop = startShop();
    const { buy, payMgr } = await play('wechat', shop.maker);
    const heard = buy();
    await settle();
    // The buyer is made of the player and the server's id, and a purchase keeps the one it was
    // placed under. Order 1 of server 25 therefore matches nothing here.
    gameApi.areaData = { serverId: 25, connPort: 0 };
    collect(payMgr, shop, 1);
    expect(heard).toEqual([]);
    // Back on the first server the purchase is found again, as the foreign notice has not used it
    // up.
    gameApi.areaData = undefined;
    collect(payMgr, shop, 1);
    expect(heard).toEqual([1]);
  });

  // The tiers share type and typeId, and a delivery does not name the tier, so the number must
  // tell them apart. In the other case 1 and 23 would read like 12 and 3 if they were simply
  // joined.
  test.each([
    { name: 'two tiers of one thing', offers: [{ typeIdEx: 2 }, { typeIdEx: 4 }] },
    {
      name: 'numbers that read alike',
      offers: [
        { type: 1, typeId: 23 },
        { type: 12, typeId: 3 },
      ],
    },
  ])('$name are told apart, whichever comes first', async ({ offers }) => {
    const shop = startShop();
    const { buy, payMgr } = await play('wechat', shop.maker);
    const heard = offers.map(buy);
    await settle();
    collect(payMgr, shop, 2);
    expect(heard).toEqual([[], [2]]);
    collect(payMgr, shop, 1);
    expect(heard).toEqual([[1], [2]]);
  });

  test('nobody hears of what is no longer waited for', async () => {
    const shop = startShop();
    const { buy, payMgr } = await play('wechat', shop.maker);
    const heard = buy();
    await settle();
    // The purchase itself remains, so the notice still finds and removes it, but there is no
    // callback left.
    payMgr.deleteCallback(OFFER);
    collect(payMgr, shop, 1);
    expect(heard).toEqual([]);
  });
});

describe('vouchers', () => {
  // Holding exactly the price is enough: 6 of 6 pays with vouchers, while 5 falls back to an order
  // for money without asking.
  test.each([
    { held: 5, requests: [CREATE] },
    { held: 6, requests: [VOUCHERS] },
  ])('$held for a price of 6', async ({ held, requests }) => {
    const shop = startShop();
    const { buy, hold, confirm, events, taken } = await play('wechat', shop.maker);
    hold(held);
    const heard = buy({ rechargeId: 2 });
    confirm();
    // A double tap on the question must not send a second request.
    confirm();
    await settle();
    expect(shop.requests).toEqual(requests);
    if (requests[0] === CREATE) return;
    // The reply carries no `rechargeId`, so what is heard is undefined and just the count can be
    // checked.
    expect(heard).toHaveLength(1);
    expect(taken).toEqual([[OFFER.type, OFFER.typeId]]);
    expect(events).toEqual(['pay 6 vouchers?', 'UsingCouponSuccess']);
  });

  test('a lost answer is heard once, and nothing is paid again', async () => {
    const shop = startShop();
    const { buy, hold, confirm, events } = await play('wechat', shop.maker);
    hold(6);
    shop.answers = 'none';
    const heard = buy({ rechargeId: 2 });
    confirm();
    await settle();
    expect([heard, shop.requests]).toEqual([[MsgCode.TIME_OUT], [VOUCHERS]]);
    // The event is emitted after a failure too, since it tells views to look again rather than
    // that something was bought.
    expect(events).toEqual(['pay 6 vouchers?', 'UsingCouponSuccess']);
  });

  test('a refusal is heard, and views look anew', async () => {
    const shop = startShop();
    const { buy, hold, confirm, events } = await play('wechat', shop.maker);
    hold(6);
    shop.refuses = true;
    const heard = buy({ rechargeId: 2 });
    confirm();
    await settle();
    expect(heard).toEqual([MsgCode.ERROR]);
    expect(events).toEqual(['pay 6 vouchers?', 'UsingCouponSuccess']);
  });
});

test.each([{ rechargeId: 9 }, { rechargeId: 3 }, { rechargeId: 4 }])(
  'an offer without a whole price is refused: row $rechargeId',
  async offer => {
    const shop = startShop();
    const { buy } = await play('wechat', shop.maker);
    // The refusal comes within the call itself, so no time has to pass before it is heard.
    expect(buy(offer)).toEqual([MsgCode.FAIL]);
    expect(shop.requests).toEqual([]);
  },
);

// The row's price is good here; it is the server's answer that is not. The price is checked a
// second time before the platform is asked to pay.
test.each([-6, 0, 0.5, 6.5])('an order for %d yuan does not reach the host', async price => {
  const shop = startShop();
  const { buy, run } = await play('wechat', shop.maker);
  shop.price = price;
  buy();
  await settle();
  expect(run.manners.optionsOf('requestMidasPayment')).toEqual([]);
  expect(shop.maker.orders.size).toBe(0);
});
