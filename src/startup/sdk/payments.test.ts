/*
 * Takes purchases from login to delivery against a simulated back end and host, in fake time. A
 * test logs a player in with play, sets how named host calls and back-end paths behave, buys, lets
 * time pass, and then compares the callback answers with the list of deliveries. The two are
 * checked apart, because a purchase reported as failed can still have been paid. The maker lives
 * for one test and outlasts its runs, while a later run gets the storage of an earlier one only
 * when the test passes it on.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { answerMaker, createMaker, type Maker, payOrder } from '#server/maker/maker';
import { settle, useFakeTime } from '#tests/hosts/fake-time';
import type { Manner } from '#tests/hosts/manners';
import { type Run, type RunOptions, startRun } from '#tests/hosts/sdk-run';
import type { Purchase } from './channel-adapter';
import { paymentLink } from './placed-order';
import type { RoadAnswer } from './records';
import { clearCache } from './store';

/**
 * These paths serve as names in the manners. The busy back ends below refuse by the part
 * '/clientNotify/', which NOTICE, BALANCE and GIFT_NOTICE contain and PLACE does not, so orders
 * can still be placed while payments go unheard.
 */
const NOTICE = '/v1/clientNotify/clientPayCallBack';
const BALANCE = '/v1/clientNotify/miniGameBalance';
const PLACE = '/v1/sdkOrder/placeAnOrder';
const GIFT_NOTICE = '/v1/clientNotify/clientGiftPayCallBack';

type Manners = Record<string, Manner>;

/**
 * The charge is in fen and the rate in game units for one yuan: 600 fen are 6 yuan, which at 10
 * make 60 units.
 */
const ORDER: Purchase = {
  role_id: 'r1',
  role_name: '冒险者',
  role_level: 10,
  server_id: 's1',
  server_name: '一区',
  cp_trade_sn: 'trade1',
  total_charge: '600',
  rate: '10',
  product_amount: '1',
  product_id: '23',
  product_name: '首充',
  callback_url: 'https://game.example.com/pay',
};

const IOS = { platform: 'ios', system: 'iOS 17.1' };

let maker: Maker;
let delivered: string[];

useFakeTime();

beforeEach(() => {
  delivered = [];
  maker = createMaker({ deliver: order => delivered.push(order.cp_trade_sn) });
});

/** Starts the program, which ends an earlier run, and logs the player in. */
async function play(options: Omit<RunOptions, 'maker'>): Promise<Run> {
  // Runs of one test share the fake timers; without this, what the earlier run had scheduled would
  // go on beside the new one.
  vi.clearAllTimers();
  const run = startRun({ maker, tracker: { setOpenId() {}, reportPurchase() {} }, ...options });
  run.sdk.pxInit({ ...run.config });
  await settle();
  const login = vi.fn();
  run.sdk.pxLogin({ success: login, fail: login });
  await settle();
  const uid = options.player === 'other' ? '1002' : '1001';
  expect(login).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ uid }));
  return run;
}

/**
 * Call it after play, as the login goes through the same run. Names that are given again get the
 * new manner, and the rest keep theirs.
 */
function setManners(run: Run, manners: Manners): void {
  for (const [name, manner] of Object.entries(manners)) run.manners.set(name, manner);
}

/** The answers that the purchase has had so far. */
function buy(run: Run, order: Partial<Purchase> = {}): string[] {
  const answers: string[] = [];
  void run.sdk.pxBuy({
    ...ORDER,
    ...order,
    success: () => void answers.push('success'),
    fail: () => void answers.push('fail'),
  });
  return answers;
}

/**
 * A balance of 0 passes, and so does an empty map. A remainder of either sign fails, and comparing
 * the amounts makes a failing test print them.
 */
function expectNothingOwed(): void {
  expect([...maker.balances.values()].filter(balance => balance !== 0)).toEqual([]);
}

// Every test of this block runs for each row. The ByteDance rows differ in pay_type: not given,
// goods sold by price, and goods sold by id.
describe.each([
  { kind: 'wechat', call: 'requestMidasPayment', goods: {} },
  { kind: 'bytedance', call: 'requestGamePayment', goods: {} },
  { kind: 'bytedance', call: 'requestGamePayment', goods: { pay_type: 1 } },
  { kind: 'bytedance', call: 'requestGamePayment', goods: { pay_type: 2 } },
] as const)('game payment on $kind, goods $goods', ({ kind, call, goods }) => {
  // Each row expects one delivery and one payment call at the host. Only the answer differs: in
  // the last three the game hears 'fail' although the goods arrive, so a failed answer must not be
  // read as an unpaid order.
  test.each<{ fault: string; manners: Manners; answer: string }>([
    { fault: 'none', manners: {}, answer: 'success' },
    { fault: 'the host answers twice', manners: { [call]: 'twice' }, answer: 'success' },
    {
      fault: 'the back end answers twice',
      manners: { [NOTICE]: 'twice', [PLACE]: 'twice' },
      answer: 'success',
    },
    { fault: 'the host calls a payment failed', manners: { [call]: 'broken' }, answer: 'fail' },
    { fault: 'the notice gets no answer', manners: { [NOTICE]: 'lost' }, answer: 'fail' },
    { fault: 'the notice gets lost', manners: { [NOTICE]: 'refuse' }, answer: 'fail' },
  ])('delivers once; fault: $fault', async ({ manners, answer }) => {
    const run = await play({ kind });
    setManners(run, manners);
    const answers = buy(run, goods);
    await settle();
    expect(answers).toEqual([answer]);
    expect(delivered).toEqual(['trade1']);
    expect(run.manners.optionsOf(call)).toHaveLength(1);
    expectNothingOwed();
  });

  test('a cancelled payment delivers nothing', async () => {
    const run = await play({ kind });
    // Unlike 'broken' in the table above, which also answers 'fail' but still ends in a delivery,
    // 'refuse' stands for a payment that was not made.
    run.manners.set(call, 'refuse');
    const answers = buy(run, goods);
    await settle();
    expect(answers).toEqual(['fail']);
    expect(delivered).toEqual([]);
  });

  test('a notice that fails for a while is sent again', async () => {
    const run = await play({ kind });
    // Both paths have to refuse, since the table above shows that a refused notice alone still
    // ends in a delivery.
    setManners(run, { [NOTICE]: 'refuse', [BALANCE]: 'refuse' });
    buy(run, goods);
    await vi.advanceTimersByTimeAsync(600_000);
    setManners(run, { [NOTICE]: 'answer', [BALANCE]: 'answer' });
    await settle();
    expect(delivered).toEqual(['trade1']);
    expectNothingOwed();
  });

  test('a back end that is busy for minutes loses no payment', async () => {
    let isBusy = true;
    const run = await play({
      kind,
      request: call =>
        isBusy && call.url.includes('/clientNotify/')
          ? JSON.stringify({ ret: 0, msg: '系统繁忙' })
          : answerMaker(maker, call),
    });
    buy(run, goods);
    await vi.advanceTimersByTimeAsync(300_000);
    isBusy = false;
    await settle();
    expect(run.storage.get('open_payment_list')).toEqual({});
    expectNothingOwed();
  });

  // In the first row the host takes the payment but its answer gets lost; in the second neither
  // the notice nor the balance request gets an answer.
  test.each<{ end: string; manners: Manners }>([
    { end: 'before the host answers', manners: { [call]: 'lost' } },
    { end: 'before the back end hears of it', manners: { [NOTICE]: 'silent', [BALANCE]: 'silent' } },
  ])('survives the end of the program $end', async ({ manners }) => {
    const run = await play({ kind });
    setManners(run, manners);
    const answers = buy(run, goods);
    // One second, not settle, so that the program ends with the purchase under way and the game
    // not yet told anything.
    await vi.advanceTimersByTimeAsync(1000);
    expect(answers).toEqual([]);

    // Only the storage and the maker carry over. The manners set above are not passed on, so the
    // second run can finish the payment from what was stored.
    await play({ kind, storage: run.storage });
    await settle();
    expect(delivered).toEqual(['trade1']);
    expectNothingOwed();
  });

  test('two purchases at once are two purchases', async () => {
    const run = await play({ kind });
    const answers = [buy(run, goods), buy(run, { ...goods, cp_trade_sn: 'trade2' })];
    await settle();
    expect(answers).toEqual([['success'], ['success']]);
    expect(delivered.sort()).toEqual(['trade1', 'trade2']);
    expectNothingOwed();
  });

  test('an order whose answer was lost can be placed again, a paid one cannot', async () => {
    const run = await play({ kind });
    run.manners.set(PLACE, 'broken');
    const first = buy(run, goods);
    await settle();
    expect(run.manners.optionsOf(call)).toHaveLength(0);

    run.manners.set(PLACE, 'answer');
    const second = buy(run, goods);
    await settle();
    const third = buy(run, goods);
    await settle();
    // The third attempt fails because trade1 has been paid by then. The first list still holds its
    // one answer, so the later success was not told to the earlier callbacks.
    expect([first, second, third]).toEqual([['fail'], ['success'], ['fail']]);
    expect(delivered).toEqual(['trade1']);
    expect(run.manners.optionsOf(call)).toHaveLength(1);
  });
});

describe('open payments on WeChat', () => {
  const PAY = 'requestMidasPayment';
  // At the rate of 10, CHEAP and SAME cost 60 game units and DEAR 300. A paid DEAR would therefore
  // also cover CHEAP, and a paid CHEAP looks the same as a paid SAME, so the balance alone cannot
  // tell which order was paid.
  const CHEAP = { cp_trade_sn: 'cheap', total_charge: '600' };
  const DEAR = { cp_trade_sn: 'dear', total_charge: '3000' };
  const SAME = { cp_trade_sn: 'same', total_charge: '600' };

  /** A payment whose window is open when the program ends. */
  async function leave(storage: Map<string, unknown>, order: Partial<Purchase>, manner: Manner) {
    const run = await play({ kind: 'wechat', storage });
    // In these tests 'silent' leaves the window without a payment, while 'lost' pays and gives no
    // answer.
    run.manners.set(PAY, manner);
    buy(run, order);
    await vi.advanceTimersByTimeAsync(1000);
  }

  test.each([
    { abandoned: CHEAP, paid: DEAR },
    { abandoned: DEAR, paid: CHEAP },
    { abandoned: SAME, paid: CHEAP },
  ])('$abandoned.cp_trade_sn was abandoned, $paid.cp_trade_sn is delivered', async ({ abandoned, paid }) => {
    // One map goes through three runs: the first abandons an order, the second pays another, and
    // the third buys nothing and has to settle both from what is stored.
    const storage = new Map<string, unknown>();
    await leave(storage, abandoned, 'silent');
    await leave(storage, paid, 'lost');
    await play({ kind: 'wechat', storage });
    await settle();
    expect(delivered).toEqual([paid.cp_trade_sn]);
    expectNothingOwed();
  });

  test('an abandoned order leaves the money alone while another window is open', async () => {
    const storage = new Map<string, unknown>();
    await leave(storage, CHEAP, 'silent');
    const run = await play({ kind: 'wechat', storage });
    run.manners.set(PAY, 'lost');
    buy(run, DEAR);
    await vi.advanceTimersByTimeAsync(60_000);
    // Coming back to the game must not settle the old order yet: spending 60 of the 300 units paid
    // for 'dear' on 'cheap' would deliver an order that was not paid.
    run.show();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(delivered).toEqual([]);
    // No window stays open for so long.
    await settle();
    run.show();
    await settle();
    expect(delivered).toEqual(['dear']);
  });

  /** Until the back end has refused everything that it was asked about payments. */
  async function playWithBusyBackEnd(storage: Map<string, unknown>) {
    // An object, because the caller switches it after the run has started; a plain boolean in the
    // result would be a copy that the request handler never sees.
    const backEnd = { isBusy: true };
    const request: RunOptions['request'] = call =>
      backEnd.isBusy && call.url.includes('/clientNotify/')
        ? JSON.stringify({ ret: 0, msg: '系统繁忙' })
        : answerMaker(maker, call);
    return { backEnd, run: await play({ kind: 'wechat', storage, request }) };
  }

  test.each<{ host: Manner; comesBack: string }>([
    { host: 'broken', comesBack: 'to the game' },
    { host: 'broken', comesBack: 'after the end of the program' },
    { host: 'answer', comesBack: 'to the game' },
    { host: 'answer', comesBack: 'after the end of the program' },
  ])('a back end that refuses for a day loses nothing: host $host, back $comesBack', async given => {
    const storage = new Map<string, unknown>();
    const { run, backEnd } = await playWithBusyBackEnd(storage);
    run.manners.set(PAY, given.host);
    buy(run);
    await vi.advanceTimersByTimeAsync(86_400_000);
    expect(delivered).toEqual([]);
    if (given.comesBack === 'to the game') {
      backEnd.isBusy = false;
      run.show();
    } else {
      // This run is given no request option, so it meets a back end that answers even though
      // isBusy is still true.
      await play({ kind: 'wechat', storage });
    }
    await vi.advanceTimersByTimeAsync(1000);
    expect(delivered).toEqual(['trade1']);
    expectNothingOwed();
  });

  test('what one player has paid is not asked for in the name of another', async () => {
    const storage = new Map<string, unknown>();
    const { run } = await playWithBusyBackEnd(storage);
    buy(run);
    run.sdk.pxPopupActivity({ ...ORDER, cp_trade_sn: 'gift1' });
    await vi.advanceTimersByTimeAsync(1000);

    // This back end is no longer busy, so an empty list means that the payments were held back
    // from the other player and not merely refused.
    await play({ kind: 'wechat', storage, player: 'other' });
    await settle();
    expect(delivered).toEqual([]);
    await play({ kind: 'wechat', storage });
    await settle();
    expect(delivered.sort()).toEqual(['gift1', 'trade1']);
    expectNothingOwed();
  });

  test('an order without a price in whole game units is not placed', async () => {
    const run = await play({ kind: 'wechat' });
    // At 10 units a yuan, 655 fen would be 65.5 units, where 600 would be 60. The others come to
    // -60, to 0 and to no price at all.
    const answers = ['-600', '0', '655', ''].map(total_charge => buy(run, { total_charge }));
    await settle();
    expect(answers).toEqual([['fail'], ['fail'], ['fail'], ['fail']]);
    expect([maker.orders.size, run.manners.optionsOf(PAY)]).toEqual([0, []]);
  });

  test('what the back end calls orders and players leads to no other address or folder', async () => {
    maker.road = { ios_pay_ban_status: 4, mini_card_bg: 'card.png' };
    const run = await play({ kind: 'wechat', system: IOS });
    // Each of the six characters in '../../' turns into an underscore, which with the one already
    // in the file name makes seven before the x.
    run.storage.set('game_user_id', '../../x');
    buy(run);
    await vi.advanceTimersByTimeAsync(2000);
    const files = [...run.files.keys()].filter(name => name.startsWith('wxfile'));
    expect(files).toContain('wxfile://usr/getMiniProgramCode_______x.png');
    expect(files.filter(name => name.includes('..'))).toEqual([]);
    expect(paymentLink({ order_sn: '1/../2?a=#' })).toMatch(/\/1%2F..%2F2%3Fa%3D%23$/);
  });
});

describe('payment outside the game', () => {
  // tells is what the callbacks have had once the way out has opened, and refused what they get
  // when the host will not open it. In the ByteDance rows both are 'success', so that answer says
  // nothing about payment there.
  const roads: {
    road: RoadAnswer;
    kind: RunOptions['kind'];
    opens: string;
    tells: string[];
    refused: string[];
  }[] = [
    // The purchase callback hears only of what failed before the player was led away.
    {
      road: { ios_pay_ban_status: 1 },
      kind: 'wechat',
      opens: 'showModal',
      tells: [],
      refused: [],
    },
    {
      road: { ios_pay_ban_status: 3 },
      kind: 'wechat',
      opens: 'navigateToMiniProgram',
      tells: [],
      refused: ['fail'],
    },
    {
      road: { ios_pay_ban_status: 4, mini_card_bg: 'card.png' },
      kind: 'wechat',
      opens: 'previewImage',
      tells: [],
      refused: [],
    },
    {
      road: { ios_pay_ban_status: 5, pc_bg: 'bg.png' },
      kind: 'wechat',
      opens: 'previewImage',
      tells: [],
      refused: [],
    },
    {
      road: { ios_pay_ban_status: 0 },
      kind: 'wechat',
      opens: 'openCustomerServiceConversation',
      tells: [],
      refused: ['fail'],
    },
    {
      road: { strategy: 2 },
      kind: 'bytedance',
      opens: 'openWebview',
      tells: ['success'],
      refused: ['success'],
    },
    {
      road: { strategy: 3, pc_bg: 'bg.png' },
      kind: 'bytedance',
      opens: 'previewImage',
      tells: ['success'],
      refused: ['success'],
    },
    {
      road: { strategy: 0 },
      kind: 'bytedance',
      opens: 'setClipboardData',
      tells: ['success'],
      refused: ['success'],
    },
  ];

  test.each(roads)('$kind $road opens $opens', async ({ road, kind, opens, tells, refused }) => {
    maker.road = road;
    const run = await play({ kind, system: IOS });
    const answers = buy(run);
    await vi.advanceTimersByTimeAsync(2000);
    expect(run.manners.optionsOf(opens)).toHaveLength(1);
    expect(answers).toEqual(tells);

    // The player pays on another device; the game comes back and asks after the order.
    payOrder(maker, 'sn-1');
    run.show();
    await settle();
    expect(delivered).toEqual(['trade1']);
    expect(answers).toEqual(tells);
    expect(run.storage.get('order_status_list') ?? {}).toEqual({});

    run.manners.set(opens, 'refuse');
    const again = buy(run, { cp_trade_sn: 'trade2' });
    await settle();
    expect(again).toEqual(refused);
  });

  test.each(roads)(
    '$kind $road: two orders at once, paid when the program has ended',
    async ({ road, kind }) => {
      maker.road = road;
      const before = await play({ kind, system: IOS });
      buy(before);
      buy(before, { cp_trade_sn: 'trade2' });
      await vi.advanceTimersByTimeAsync(2000);

      const run = await play({ kind, system: IOS, storage: before.storage });
      // trade2 was placed second and so is sn-2. It is paid first and then once more: the
      // deliveries follow the order of payment, and the repeat adds none.
      for (const order_sn of ['sn-2', 'sn-1', 'sn-2']) payOrder(maker, order_sn);
      run.show();
      await settle();
      expect(delivered).toEqual(['trade2', 'trade1']);
      expect(run.storage.get('order_status_list') ?? {}).toEqual({});
    },
  );

  // Here the answer waits for the payment instead of the opening. When the service will not open
  // nothing is paid, but a refused notice gives 'fail' for an order that is still delivered.
  test.each<{ manners: Manners; answer: string; paid: string[] }>([
    { manners: {}, answer: 'success', paid: ['trade1'] },
    { manners: { openAwemeCustomerService: 'twice' }, answer: 'success', paid: ['trade1'] },
    { manners: { openAwemeCustomerService: 'refuse' }, answer: 'fail', paid: [] },
    { manners: { [NOTICE]: 'refuse' }, answer: 'fail', paid: ['trade1'] },
  ])('ByteDance customer service: $manners', async ({ manners, answer, paid }) => {
    maker.road = { strategy: 4 };
    const run = await play({ kind: 'bytedance', system: IOS });
    setManners(run, manners);
    const answers = buy(run);
    await settle();
    expect(answers).toEqual([answer]);
    expect(delivered).toEqual(paid);
  });

  // Status 2 goes before the strategy on ByteDance too: strategy 2 alone opens a web view for a
  // placed order, but together with status 2 no order is placed.
  test.each<{ kind: RunOptions['kind']; road: RoadAnswer }>([
    { kind: 'wechat', road: { ios_pay_ban_status: 2, strategy: 1, jump_url: 'https://client' } },
    { kind: 'wechat', road: { ios_pay_ban_status: 2, strategy: 3 } },
    { kind: 'bytedance', road: { ios_pay_ban_status: 2, strategy: 2 } },
    { kind: 'bytedance', road: { ios_pay_ban_status: 0 } },
  ])('no order where the player is sent elsewhere: $kind $road', async ({ kind, road }) => {
    const run = await play({ kind, system: IOS });
    maker.road = road;
    const answers = buy(run);
    await settle();
    expect(answers).toEqual(['fail']);
    expect(maker.orders.size).toBe(0);
  });

  test('a code card serves for a day, unless its file is gone', async () => {
    maker.road = { ios_pay_ban_status: 4, mini_card_bg: 'card.png' };
    const run = await play({ kind: 'wechat', system: IOS });
    const fetched = () => run.manners.optionsOf('/v1/webPay/getMiniProgramCode').length;
    // The expected number is the total since the start of the run, so a second 1 means that the
    // stored card was used again.
    const shows = async (expected: number) => {
      buy(run);
      await vi.advanceTimersByTimeAsync(2000);
      expect(fetched()).toBe(expected);
    };
    await shows(1);
    await shows(1);
    run.files.delete('wxfile://usr/getMiniProgramCode_1001.png');
    await shows(2);
    await vi.advanceTimersByTimeAsync(86_400_000);
    await shows(3);
  });
});

describe('gift pack sold by the host', () => {
  const sell = (run: Run) => {
    const answers: unknown[] = [];
    const tell = ({ ret, msg }: { ret: number; msg?: string }) => void answers.push([ret, msg]);
    run.sdk.pxPopupActivity({ ...ORDER, cp_trade_sn: 'gift1', success: tell, fail: tell });
    return answers;
  };

  // A missing permission or a refused popup delivers nothing. In the last row the notice reached
  // the back end and only its answer was spoiled, so the pack is delivered although the game hears
  // -1.
  test.each<{ manners: Manners; answer: [number, string]; paid: string[] }>([
    { manners: {}, answer: [1, 'ok'], paid: ['gift1'] },
    { manners: { showPopup: 'twice', [GIFT_NOTICE]: 'twice' }, answer: [1, 'ok'], paid: ['gift1'] },
    { manners: { checkPermission: 'refuse' }, answer: [10007, '没有权限'], paid: [] },
    { manners: { showPopup: 'refuse' }, answer: [-2, 'fail cancel'], paid: [] },
    { manners: { [GIFT_NOTICE]: 'broken' }, answer: [-1, '微信米大师礼包购买支付回调失败'], paid: ['gift1'] },
  ])('$manners', async ({ manners, answer, paid }) => {
    const run = await play({ kind: 'wechat' });
    setManners(run, manners);
    const answers = sell(run);
    await settle();
    expect(answers).toEqual([answer]);
    expect(delivered).toEqual(paid);
  });

  test('a notice that did not get through is sent at most four more times, and again in the next run', async () => {
    const run = await play({ kind: 'wechat' });
    run.manners.set(GIFT_NOTICE, 'refuse');
    sell(run);
    await settle();
    expect(run.manners.optionsOf(GIFT_NOTICE)).toHaveLength(5);
    expect(delivered).toEqual([]);

    // The refusal belonged to the first run, so the stored notice now gets through and leaves
    // rActivityData as an empty list.
    const next = await play({ kind: 'wechat', storage: run.storage });
    await settle();
    expect(delivered).toEqual(['gift1']);
    expect(next.storage.get('rActivityData')).toEqual([]);
  });

  test('what has been paid outlasts a clean cache', async () => {
    const run = await play({ kind: 'wechat' });
    run.manners.set(GIFT_NOTICE, 'refuse');
    sell(run);
    await settle();
    run.storage.set('set_music', '0');
    clearCache();
    expect([run.storage.has('set_music'), run.storage.has('game_user_id')]).toEqual([false, true]);
    await play({ kind: 'wechat', storage: run.storage });
    await settle();
    expect(delivered).toEqual(['gift1']);
  });

  test('a slow notice is sent once', async () => {
    const run = await play({
      kind: 'wechat',
      async request(call) {
        // Only the gift notice is held back, for 12 seconds. A repeat started while the first is
        // still on its way would raise the count below to two.
        if (call.url.endsWith(GIFT_NOTICE)) await new Promise(resolve => setTimeout(resolve, 12_000));
        return answerMaker(maker, call);
      },
    });
    const answers = sell(run);
    await settle();
    expect(answers).toEqual([[1, 'ok']]);
    expect(run.manners.optionsOf(GIFT_NOTICE)).toHaveLength(1);
  });

  test('not on a device that the host payment does not serve', async () => {
    const run = await play({ kind: 'wechat', system: IOS });
    // Compared without letting time pass, so the refusal has to come before the call gives back
    // control.
    expect(sell(run)).toEqual([[0, '当前终端暂不支持该功能']]);
  });
});
