/*
 * Buys one kind of goods through the client's payMgr and checks that they arrive exactly once,
 * whatever happens to the connection on the way. startShop puts a selling feature on the test
 * server, while a client feature plugged in when the module loads notes each sale it hears of in
 * heard. The tests plan faults, buy, let time run and then compare the server's boxes, heard and
 * the codes told to the buyer. heard is shared by all tests here, so startShop has to come first
 * in each.
 */
import { expect, onTestFinished, test } from 'vitest';
import type { Fault, Place } from '#server/connection/faults';
import type { Feature as ServerFeature } from '#server/feature';
import { giveAll } from '#server/items';
import { payMgr } from '#startup/payment/pay-mgr';
import { feature, plugIn } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { expectAgreement } from './agreement';
import { startPlay } from './bench';

const { ItemIdBox, ItemIdGoldEx } = ItemIdStatic;
const PRICE = 6;
const BOXES = 60;
const FUND = { type: rechargeType.fund, typeId: 7, typeIdEx: 2 };

const selling: ServerFeature = {
  goods: {
    [rechargeType.fund]: {
      price: () => ({ id: PRICE, price: PRICE, voucher: 1 }),
      deliver: player => giveAll(player, [[ItemIdBox, BOXES]]),
    },
  },
};

/** What the feature that sells them has heard of its goods. */
const heard: number[] = [];
plugIn(
  feature({
    goods: { [rechargeType.fund]: ({ typeId }) => heard.push(typeId) },
  }),
);

async function startShop() {
  // Emptied in place, because the handler plugged in above keeps pushing to this same array.
  heard.length = 0;
  const play = await startPlay({ errors: /rechargeGet|rechargeCreate|payment/ });
  const features = play.server.features as ServerFeature[];
  features.push(selling);
  onTestFinished(() => {
    features.splice(features.indexOf(selling), 1);
  });
  const events: string[] = [];
  for (const event of ['RechargeSuccessReissue', 'UsingCouponSuccess'] as const)
    overallEventTarget.on(event, () => events.push(event));
  // Holds the codes pay calls back with. It stays empty when no callback comes, which the cases
  // with a lost order rely on.
  const told: number[] = [];
  const buy = () =>
    payMgr.pay({ ...FUND, rechargeId: PRICE, productName: '基金' }, ({ code }) => void told.push(code));
  const boxes = () => play.player.items[ItemIdBox];
  return { play, buy, told, events, boxes, before: boxes() ?? 0 };
}

test.each<{ name: string; faults: [Place, Fault][]; told: number[]; heard: number[] }>([
  { name: 'nothing goes wrong', faults: [], told: [0], heard: [7] },
  {
    name: 'the order’s number gets lost',
    faults: [['connector.shopHandler.rechargeCreate', 'drop']],
    told: [],
    heard: [7],
  },
  {
    name: 'the connection breaks before the goods are asked for',
    faults: [['connector.shopHandler.rechargeCreate', 'cut']],
    told: [],
    heard: [7],
  },
  {
    name: 'the server refuses the goods for a while',
    faults: Array(3).fill(['connector.shopHandler.rechargeGet', { refuse: 500 }]),
    told: [0],
    heard: [7],
  },
  // The feature takes its state anew from the next login.
  {
    name: 'the goods get lost on the way',
    faults: [['connector.shopHandler.rechargeGet', 'cut']],
    told: [],
    heard: [],
  },
])('what was paid for comes once: $name', async ({ faults, ...expected }) => {
  const { play, buy, told, boxes, before } = await startShop();
  for (const fault of faults) play.server.faults.plan(...fault);
  buy();
  // Fifteen seconds leave room for the client to ask again after refusals or a broken connection.
  await play.run(15);
  expect([boxes(), heard, told]).toEqual([before + BOXES, expected.heard, expected.told]);
  // A reward window belongs to each sale the client heard of. If the goods get lost on the way,
  // the 60 boxes are there but no window opens.
  expect(play.views().filter(name => name === 'rewardView')).toHaveLength(expected.heard.length);
  expectAgreement(play);
});

test('they show wherever the player has turned to meanwhile', async () => {
  const { play, buy } = await startShop();
  // The goods come 1.5 seconds late: the tap follows after 0.5 and then runs for 2 more, so they
  // arrive while the mailbox is open.
  play.server.faults.plan('connector.shopHandler.rechargeGet', { delay: 1500 });
  buy();
  await play.run(0.5);
  await play.tap('email', 2);
  expect(play.views()).toEqual(['homeView', 'mailboxView', 'rewardView']);
});

test('the page was closed between the payment and the goods', async () => {
  const { play, buy, boxes, before } = await startShop();
  buy();
  await play.run(0.3);
  await play.reload();
  await play.run(3);
  // The reload does not empty heard, so a single 7 means one sale over both lives of the page.
  expect([boxes(), heard]).toEqual([before + BOXES, [7]]);
  expectAgreement(play);
});

test('vouchers pay at once', async () => {
  const { play, buy, told, events, boxes, before } = await startShop();
  // One more than the price: 7 - 6 leaves the 1 expected below, which shows that the price was
  // taken once.
  await play.give(ItemIdGoldEx, PRICE + 1);
  buy();
  await play.run(0.5);
  await play.tap('confirmwindow/btnTxt2');
  await play.run(0.5);
  expect([boxes(), play.player.items[ItemIdGoldEx], heard, told]).toEqual([before + BOXES, 1, [7], [0]]);
  expect(events).toEqual(['UsingCouponSuccess']);
  expectAgreement(play);
});
