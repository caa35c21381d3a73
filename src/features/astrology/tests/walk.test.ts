/*
 * Plays the star activity from the player's side, with taps on the page and a test server that
 * answers. The tests cover a draw from the choice of the prize to the reward view, a lost answer,
 * a purchase of stones and the end of the activity. They compare what the page shows with the bag
 * and the record, and move time on by hand with run, until or the clock.
 */
import { expect, test } from 'vitest';
import type { PrizeDrawRecord } from '#features/prize-draws/rows';
import { expectRecord, OPTION, openPage, recordOf, startAt } from '#features/prize-draws/tests/day-page';
import { payMgr } from '#startup/payment/pay-mgr';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';

const ASTROLOGY = 3_000_001;
const STONE = 112_005;

test('the stars: a prize is chosen first; who opens boxes and leaves during the draw has all of it', async () => {
  // 130 stones are enough for the button for ten to draw a hundred.
  const play = await startAt('占星', { [STONE]: 130, [ItemIdStatic.ItemIdBox]: 500 }, { opensBoxes: true });
  await play.tap('activity_wanxiang_astrology/占星1次');
  expect(play.find('请先选择奖励')).toBeDefined();
  await play.tap('prize_big');
  await play.run(0.5);
  // Confirming before a cell is tapped must leave the view open with a tip, as the next taps still
  // use it.
  await play.tap('activity_select_props/确定');
  expect(play.find('未选择奖励')).toBeDefined();
  await play.tap('activity_select_props/choice_cell');
  await play.tap('activity_select_props/确定');
  await play.run(0.5);
  // The key is the id of the first prize, and the value 3 is the last of its four options, counted
  // from 0.
  expect(recordOf<PrizeDrawRecord>(play, ASTROLOGY).selectRewards).toEqual({ 3001: 3 });

  await play.tap('activity_wanxiang_astrology/占星10次');
  await play.run(0.5);
  // A hundred at once, and the stars are still turning.
  expect(recordOf<PrizeDrawRecord>(play, ASTROLOGY).totalNum).toBe(100);
  expect(playerData.bag.getAmount(STONE)).toBe(30);
  expectRecord(play, ASTROLOGY);
  // The turn takes 2 seconds and 0.5 have passed, so the reward may not be told yet.
  expect(play.views()).not.toContain('rewardView');
  const boxes = playerData.bag.getAmount(ItemIdStatic.ItemIdBox);
  // 0.5 and 1.4 seconds make 1.9, still within the 2 seconds of the turn: the box has to be opened
  // while the draw is running.
  await play.until(() => playerData.bag.getAmount(ItemIdStatic.ItemIdBox) < boxes, 'a box is opened', 1.4);
  await play.tap('activityEveryday/back');
  await play.run(0.5);
  // Leaving in the middle of the turn must not swallow the reward.
  expect(play.views()).toContain('rewardView');
  await play.tap('rewardView/确定');
  expectRecord(play, ASTROLOGY);
});

test('the stars: after a lost answer the page shows what the draw has done', async () => {
  const play = await startAt('占星', { [STONE]: 5 });
  // Writes the choice straight into the record instead of tapping through the view; 0 is a valid
  // option, not a missing one.
  recordOf<PrizeDrawRecord>(play, ASTROLOGY).selectRewards = { 3001: 0 };
  await openPage(play, '占星');
  play.server.faults.plan(OPTION, 'cut');
  await play.tap('activity_wanxiang_astrology/占星1次');
  // The draw was carried out although its answer was cut: 5 stones become 4 once the client hears
  // of it.
  await play.until(() => playerData.bag.getAmount(STONE) === 4, 'the new login tells of the draw', 60);
  await play.run(10);
  expect(play.text('activity_wanxiang_astrology')).toContain('累计 1 ');
});

test('stones that are bought during the activity count against its own limit, and show at once', async () => {
  const play = await startAt('占星', {});
  await play.tap('activity_wanxiang_astrology/晶石宝藏');
  await play.run(0.5);
  // typeId is one of the gifts in the star row, and typeIdEx ties the order to this activity, so
  // that the purchase is counted in its giftpack.
  const order = { type: rechargeType.shopGift, typeId: 30_004, typeIdEx: ASTROLOGY, rechargeId: 6 };
  payMgr.pay({ ...order, productName: '' }, () => {});
  await play.until(() => playerData.bag.getAmount(STONE) === 12, 'the stones come');
  await play.run(1);
  expect(recordOf<PrizeDrawRecord>(play, ASTROLOGY).giftpack).toEqual({ 30004: 1 });
  expect(play.text('activity_crystal_treasure')).toMatch(/^12 .*活动限购：1\/3/);
  expectRecord(play, ASTROLOGY);
});

test('the choice of a prize ends with the activity', async () => {
  const play = await startAt('占星', {});
  await play.tap('prize_big', 0.5);
  expect(play.views()).toContain('activity_select_props');
  const { closeTime } = playerData.activityData.activityMap.get(ASTROLOGY)!;
  // Both times are in seconds, while the clock is moved in milliseconds.
  play.clock.advance((closeTime - play.server.now) * 1000);
  await play.run(2);
  expect(play.views()).not.toContain('activity_select_props');
});
