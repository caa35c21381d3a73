/*
 * Plays the three draws from the home screen on, against a server whose answers can be cut. Each
 * test gets its player and page from `startAt` and taps its way through; then bag, records and
 * views are checked, often against what the server has. The waits are chosen so that some checks
 * fall while an animation is still running and others after it.
 */
import { expect, test } from 'vitest';
import { AlchemyPlace } from '#features/alchemy-table/activity-alchemy-table';
import type { AlchemyRecord } from '#features/alchemy-table/rows';
import type { PrizeDrawRecord } from '#features/prize-draws/rows';
import { payMgr } from '#startup/payment/pay-mgr';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const PANEL = 'activity_list_2000001';
const [ASTROLOGY, TREASURE, ALCHEMY] = [3_000_001, 1_400_001, 2_100_001];
/**
 * `COIN` is what the treasure costs: ten draws take it from 20 to 10.
 */
const [ALCHEMY_COIN, COIN, STONE] = [112_002, 112_003, 112_005];
/**
 * The call that carries the draws. A test that plans `cut` for it loses the answer, though the
 * server has done the draw.
 */
const OPTION = 'connector.gActivityHandler.onActivityOption';

/** Logs in again, and opens the page from the home screen. */
async function openPage(play: Play, name: string, opensBoxes = false): Promise<void> {
  await play.reload();
  await play.run(0.5);
  if (opensBoxes) {
    await play.tap('自动开箱', 0.5);
    await play.tap('equip_auto/开始');
  }
  await play.tap(PANEL);
  await play.run(0.3);
  // The last tabs stand further right.
  await play.drag('activityEveryday/每日累充', -400, 0);
  await play.run(1);
  await play.tap(`activityEveryday/${name}`);
  await play.run(0.5);
}

/**
 * Level and items are changed on the server before `openPage`, whose login brings them to the
 * client.
 */
async function startAt(name: string, items: Record<number, number>, opensBoxes = false): Promise<Play> {
  const play = await startPlay();
  play.player.info.level = 20;
  Object.assign(play.player.items, items);
  await openPage(play, name, opensBoxes);
  return play;
}

const recordOf = <Record>(play: Play, actId: number) => play.player.activities[actId]!.record as Record;

/** What the page shows is what the server has. */
function expectRecord(play: Play, actId: number): void {
  expect(playerData.actAlchemyData[actId]).toEqual(recordOf(play, actId));
  expectAgreement(play);
}

test('the stars: a prize is chosen first; who opens boxes and leaves during the draw has all of it', async () => {
  const play = await startAt('占星', { [STONE]: 130, [ItemIdStatic.ItemIdBox]: 500 }, true);
  // This tap must cost nothing: later, 130 stones less 100 draws have to leave exactly 30.
  await play.tap('activity_wanxiang_astrology/占星1次');
  expect(play.find('请先选择奖励')).toBeDefined();
  await play.tap('prize_big');
  await play.run(0.5);
  await play.tap('activity_select_props/确定');
  expect(play.find('未选择奖励')).toBeDefined();
  await play.tap('activity_select_props/choice_cell');
  await play.tap('activity_select_props/确定');
  await play.run(0.5);
  // The great prize of the stars has four rewards; position 3 is the last of them.
  expect(recordOf<PrizeDrawRecord>(play, ASTROLOGY).selectRewards).toEqual({ 3001: 3 });

  await play.tap('activity_wanxiang_astrology/占星10次');
  await play.run(0.5);
  // A hundred at once, and the stars are still turning.
  expect(recordOf<PrizeDrawRecord>(play, ASTROLOGY).totalNum).toBe(100);
  expect(playerData.bag.getAmount(STONE)).toBe(30);
  expectRecord(play, ASTROLOGY);
  expect(play.views()).not.toContain('rewardView');
  // Counted after the draw, which may itself bring boxes and would hide that one is opened.
  const boxes = playerData.bag.getAmount(ItemIdStatic.ItemIdBox);
  await play.until(() => playerData.bag.getAmount(ItemIdStatic.ItemIdBox) < boxes, 'a box is opened', 1.4);
  // Leaving cuts the animation short, and what was won shows without waiting for its end.
  await play.tap('activityEveryday/back');
  await play.run(0.5);
  expect(play.views()).toContain('rewardView');
  await play.tap('rewardView/确定');
  expectRecord(play, ASTROLOGY);
});

test('the stars: after a lost answer the page shows what the draw has done', async () => {
  const play = await startAt('占星', { [STONE]: 5 });
  // Written straight to the server, so the page is opened anew before the client knows of the
  // choice.
  recordOf<PrizeDrawRecord>(play, ASTROLOGY).selectRewards = { 3001: 0 };
  await openPage(play, '占星');
  play.server.faults.plan(OPTION, 'cut');
  await play.tap('activity_wanxiang_astrology/占星1次');
  await play.until(() => playerData.bag.getAmount(STONE) === 4, 'the new login tells of the draw', 60);
  await play.run(10);
  // The space after the 1 keeps a count of 10 or more from passing.
  expect(play.text('activity_wanxiang_astrology')).toContain('累计 1 ');
});

test('the treasure: a lost answer leaves the page in order, and the greatest one comes when it is due', async () => {
  const play = await startAt('玲珑宝藏', { [COIN]: 20 });
  // These are the two prizes with several rewards, 1401 and 1402.
  for (const prize of ['prize_big', 'prize_middle']) {
    await play.tap(prize);
    await play.run(0.5);
    await play.tap('activity_select_props/choice_cell');
    await play.tap('activity_select_props/确定');
    await play.run(0.5);
  }
  play.server.faults.plan(OPTION, 'cut');
  await play.tap('activity_exquisite_treasure/寻宝10次');
  await play.until(() => playerData.bag.getAmount(COIN) === 10, 'the new login tells of the draw', 60);
  // The button stays closed until nobody waits for the answer any more.
  await play.run(10);
  expectRecord(play, TREASURE);
  await play.tap('activity_exquisite_treasure/寻宝1次');
  await play.until(() => !!play.find('rewardView'), 'prizes show');
  // The server's own object, so further down it can be changed, and read again after another draw.
  const record = recordOf<PrizeDrawRecord>(play, TREASURE);
  // 10 from the draw whose answer was lost and 1 from this one. Had the first been repeated after
  // the login, there would be more.
  expect(record.totalNum).toBe(11);
  expectRecord(play, TREASURE);

  // What the player has chosen is presented by itself.
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  // The next draw is then the 80th, by which the great treasure has to come (`SURE`).
  record.times = 79;
  await play.tap('activity_exquisite_treasure/寻宝1次');
  await play.until(() => !!play.find('commonGetAdvTop'), 'the great treasure shows');
  // The count starts again at 0, and the great treasure shows in place of the usual reward view.
  expect([record.times, play.find('rewardView')]).toEqual([0, undefined]);
  expectRecord(play, TREASURE);
});

test('the alchemy table: places open one after the other, the last ring asks for grand prizes', async () => {
  const play = await startAt('炼金台', { [ALCHEMY_COIN]: 100 });
  await play.tap('activity_alchemy_table/探索5次');
  await play.run(0.3);
  expectRecord(play, ALCHEMY);
  await play.until(() => play.views().includes('rewardView'), 'the light comes to rest');
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  expect(recordOf<AlchemyRecord>(play, ALCHEMY).round_ids).toHaveLength(5);

  play.server.faults.plan(OPTION, 'cut');
  await play.tap('activity_alchemy_table/探索1次');
  // A place in the first ring costs 1 coin: 100 less 5 and 1 leaves 94.
  await play.until(
    () => playerData.bag.getAmount(ALCHEMY_COIN) === 94,
    'the new login tells of the draw',
    60,
  );
  await play.run(10);
  const places = play.find('activity_alchemy_table')!.getComponentsInChildren(AlchemyPlace);
  // Five places from the first draw and the one whose answer was lost.
  expect(places.filter(({ got }) => got.active)).toHaveLength(6);

  // Who leaves while the light is running sees at once what he has won.
  await play.tap('activity_alchemy_table/探索1次', 0.3);
  expect(play.views()).not.toContain('rewardView');
  await play.tap('activityEveryday/back', 0.5);
  expect(play.views()).toContain('rewardView');
  expectRecord(play, ALCHEMY);

  // The last ring has three places. With one of them open, the button offers 2 draws.
  Object.assign(recordOf<AlchemyRecord>(play, ALCHEMY), { round: 3, round_ids: [0] });
  await openPage(play, '炼金台');
  expect(play.text('activity_alchemy_table')).toContain('探索2次');
  // No grand prize has been chosen yet, so the tap leads to the choice.
  await play.tap('activity_alchemy_table/探索1次');
  await play.until(() => play.views().includes('activity_choose_rewards'), 'a choice is asked for');
});

test('stones that are bought during the activity count against its own limit, and show at once', async () => {
  const play = await startAt('占星', {});
  await play.tap('activity_wanxiang_astrology/晶石宝藏');
  await play.run(0.5);
  // `typeIdEx` carries the activity, in whose record the purchase is then counted.
  const order = { type: rechargeType.shopGift, typeId: 30_004, typeIdEx: ASTROLOGY, rechargeId: 6 };
  payMgr.pay({ ...order, productName: '' }, () => {});
  await play.until(() => playerData.bag.getAmount(STONE) === 12, 'the stones come');
  await play.run(1);
  expect(recordOf<PrizeDrawRecord>(play, ASTROLOGY).giftpack).toEqual({ 30004: 1 });
  // The text starts with the 12 stones in hand, and shows one of three purchases as used.
  expect(play.text('activity_crystal_treasure')).toMatch(/^12 .*活动限购：1\/3/);
  expectRecord(play, ASTROLOGY);
});
