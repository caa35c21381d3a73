/*
 * Plays through the mall against the test server, first on the player's screen and then with bare
 * requests from a second player. The first test compares the client's record with the server's
 * after purchases, including one whose answer is cut off. The second checks that refused requests
 * cost nothing and that purchases count together.
 */
import { expect, test } from 'vitest';
import type { MallRecord } from '#features/exchange-mall/rows';
import { Friend } from '#server/testing/friend';
import { MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { openLaterTab } from '#tests/play/day-panel';

const HUNT = 3_100_001;
const BADGE = 112_007;
const MALL = 'activity_exchange_mall';
const OPTION = 'connector.gActivityHandler.onActivityOption';

test('the mall: a gift, several at once, a lost answer, money, and too little of the currency', async () => {
  const play = await startPlay();
  play.player.info.level = 20;
  // Exactly three times the price of 30, so that the largest purchase below empties the bag.
  play.player.items[BADGE] = 90;
  await play.reload();
  await play.run(0.5);
  await openLaterTab(play, '秘境寻宝');
  await play.tap('activity_search_view/兑换商城');
  await play.run(0.5);
  // Held by reference and not read again: the later checks rely on the server counting purchases
  // in this same object.
  const { giftpack } = play.player.activities[HUNT]!.record as MallRecord;
  const expectSame = () => {
    expect(playerData.actAlchemyData[HUNT]).toEqual(play.player.activities[HUNT]!.record);
    expectAgreement(play);
  };

  // The lower of two, which takes a video.
  await play.tap(`${MALL}/免费`);
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect(giftpack).toEqual({ 31002: 1 });

  await play.tap(`${MALL}/30`);
  await play.run(0.5);
  await play.tap('common_AddShop/最大');
  // The button carries the total, 3 × 30.
  await play.tap('common_AddShop/90');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect([giftpack[31005], playerData.bag.getAmount(BADGE)]).toEqual([3, 0]);
  expect(play.text(MALL)).toMatch(/探险宝藏.*视频好礼.*福袋/);
  expectSame();

  // The bag is at 0 now, so the tap must bring the tip instead of the window for the number.
  await play.tap(`${MALL}/8`);
  expect(play.find('物品不足')).toBeDefined();

  const codes: number[] = [];
  const order = { type: rechargeType.shopGift, typeId: 31_007, typeIdEx: HUNT, rechargeId: 6 };
  payMgr.pay({ ...order, productName: '' }, ({ code }) => void codes.push(code));
  await play.until(() => codes.length > 0, 'the goods come');
  await play.run(1);
  // The pack paid for with money brings 20 of the currency, which the last purchase draws on.
  expect([codes, giftpack[31007], playerData.bag.getAmount(BADGE)]).toEqual([[MsgCode.OK], 1, 20]);
  while (play.find('rewardView')) await play.tap('rewardView/确定', 0.5);

  // Planned before the purchase, so that it is this answer that gets lost. The amount can then
  // fall below 20 only once the client has learned of the purchase anew.
  play.server.faults.plan(OPTION, 'cut');
  await play.tap(`${MALL}/8`);
  await play.run(0.5);
  await play.tap('common_AddShop/8');
  await play.until(() => playerData.bag.getAmount(BADGE) < 20, 'the new login tells of the purchase', 60);
  await play.run(10);
  expectSame();
});

test('what is more than the limit, the purse or the kind of goods allows is refused', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 20;
  bob.player.items[BADGE] = 100;
  const buy = (shopId: number, shopNum: number) => {
    const requestContent = JSON.stringify({ opt: 3, actId: HUNT, shopId, shopNum });
    // An answer without an error code counts as success.
    return (bob.ask(OPTION, { actId: HUNT, requestContent }).errorCode ?? 0) === 0;
  };
  // Each request must fail on its own, without lowering the 100 in the purse; the sum is checked
  // right after.
  const asked = [
    buy(31_005, 4),
    buy(31_004, 0),
    buy(31_006, 21),
    buy(31_001, 1),
    buy(31_007, 1),
    buy(24_003, 1),
  ];
  expect(asked).toEqual(Array(6).fill(false));
  expect(bob.player.items[BADGE]).toBe(100);
  // Entries run from left to right. Two cost 60 and leave 40, two more are refused, and a single
  // one for 30 brings the purse to 10.
  expect([buy(31_005, 2), buy(31_005, 2), buy(31_005, 1)]).toEqual([true, false, true]);
  expect(bob.player.items[BADGE]).toBe(10);
});
