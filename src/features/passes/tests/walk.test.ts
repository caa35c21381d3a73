/*
 * Plays through war orders, funds, sign funds and the monthly sign-in against a test server,
 * mostly by tapping what a player would tap. The usual pattern is to change the player or the
 * clock on the server's side, reload so that the client learns of it, act on the screen and
 * compare the server's record with the client's dots. The helpers at the top start such a play,
 * open the list of recharge gifts and close the reward window.
 */
import { expect, test } from 'vitest';
import { listedFunds } from '#features/recharge/funds';
import { finishTask } from '#features/tasks/finish-task';
import { contextOf } from '#server/context';
import { giveAll } from '#server/items';
import { Friend } from '#server/testing/friend';
import { DAY, dayNumber } from '#startup/game-calendar';
import { hasDot } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { setLocalStorage } from '#state/utils/local-storage';
import { getSecond } from '#state/utils/server-time';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import type { ActivityViewObject } from '#ui/activities/activity-view-object';
import { viewManage } from '#ui/views/view-manage';
import { openFund } from '../activity-fund-view';
import { ActivityWOMaxLvExpItem, WarOrderPage } from '../war-order-page';

const [WEEKLY, OF_BOXES, SIGN_FUND] = [500_001, 500_002, 1_700_001];
const POINTS = 19_001;
const { ItemIdGold: GOLD } = ItemIdStatic;

/** Somebody to whom the recharge gifts are open, without previews that open by themselves. */
async function startAt(errors?: RegExp): Promise<Play> {
  const play = await startPlay({ errors });
  for (const id of [Functions.PRIVILEGE_CARDS, Functions.MONTH_SIGN, Functions.WAR_ORDER]) play.unlock(id);
  // What was unlocked on the server's side reaches the client by reloading.
  await play.reload();
  await play.run(1);
  // The stored time lies 30 days ahead, further than any test here moves the clock; the longest
  // step is 20 days.
  setLocalStorage('envisage_preview', String(getSecond() + 30 * DAY));
  return play;
}

async function openList(play: Play): Promise<void> {
  viewManage.open(DRD.viewObject.activityRechargeView);
  await play.until(() => play.views().includes('activityRechargeView'), 'the recharge gifts show');
  await play.run(0.5);
}

async function takeReward(play: Play): Promise<void> {
  await play.until(() => play.views().includes('rewardView'), 'the rewards show');
  await play.tap('rewardView/确定', 0.3);
}

test('levels of the war order are paid once on each tier, and then its dots go out', async () => {
  const play = await startAt();
  // Enough for two levels of 100 points each, with 50 left over towards the third.
  giveAll(play.player, [[POINTS, 250]]);
  await play.reload();
  await play.run(1);
  expect(playerData.activityRechargeData.getWarOrderRed()).toBe(true);
  await openList(play);
  await play.tap('wo_10001', 0.5);
  expect(play.text('activityWarOrder')).toContain('50/100');
  await play.tap('activityWarOrder/领取');
  await takeReward(play);
  // A 1 marks a level whose free tier is taken; the points themselves are not spent.
  expect(play.player.activities[WEEKLY]!.record).toMatchObject({ exp: 250, rewardGets: { 1: 1, 2: 1 } });
  expect(playerData.activityRechargeData.getWarOrderRed()).toBe(false);
  const gold = play.player.items[GOLD] ?? 0;

  await play.tap('activityWarOrder/解锁高级战令', 0.5);
  await play.tap('activityEnvisage/￥30');
  await play.run(3);
  await takeReward(play);
  // Five levels come with it, and all seven are paid.
  const { record } = play.player.activities[WEEKLY]!;
  // The purchase adds 500 points to the 250, which makes seven full levels. The 3 marks both tiers
  // as taken, also on levels 1 and 2, whose free tier had been paid before.
  expect(record).toMatchObject({ exp: 750, stage: 2, rewardGets: { 1: 3, 2: 3, 7: 3 } });
  expect(play.player.items[GOLD]).toBeGreaterThan(gold + 300);
  expect(playerData.activityRechargeData.getWarOrderRed()).toBe(false);
  expectAgreement(play);
});

test('whoever turns to the war order again finds the tab in front where something waits', async () => {
  const play = await startAt();
  giveAll(play.player, [[POINTS, 250]]);
  await play.reload();
  await play.run(1);
  await play.tap('每日活动', 1);
  const turnToOrder = async () => {
    // Switches through the view's own method, as a return from another activity would, and not by
    // opening the page anew.
    (viewManage.getTopView() as ActivityViewObject).changeToSubActivity(WEEKLY);
    await play.run(0.5);
  };
  await turnToOrder();
  await play.tap('war_order/战令任务', 0.5);
  const { tabs } = play.find('war_order')!.getComponent(WarOrderPage)!;
  const shown = () => tabs.findIndex(({ checked }) => checked);
  const onTasks = shown();
  await play.tap('activityEveryday/累计充值', 0.5);
  await turnToOrder();
  // Tab 1 holds the tasks and was chosen by hand. Coming back leads to tab 0, because the rewards
  // of two levels have not been taken.
  expect([onTasks, shown()]).toEqual([1, 0]);
});

test('beyond the last level of the war order each hundred points earn a box, twenty at most', async () => {
  // Some requests below are meant to be refused, so errors that name these two calls are expected.
  const play = await startAt(/onGetReward|rechargeCreate/);
  const friend = new Friend(play, 'bob');
  // Type 0 opens one box and type 1 takes the levels. A refusal brings no rewards and counts as 0.
  const take = (operType: number) =>
    friend.ask('connector.gActivityHandler.onGetReward', { actId: WEEKLY, operType }).rewards?.length ?? 0;
  expect([take(0), take(1)]).toEqual([0, 0]);
  giveAll(friend.player, [[POINTS, 3250]]);
  // The last level ends at 3000 points, so 250 more earn two boxes and the third request gets
  // nothing.
  expect([take(0), take(0), take(0)]).toEqual([2, 2, 0]);
  giveAll(friend.player, [[POINTS, 5000]]);
  // With 8250 points there would be 52 boxes, but the limit is 20. Two are already open, so 18 of
  // these 20 requests succeed.
  expect(Array.from({ length: 20 }, () => take(0)).filter(won => won > 0)).toHaveLength(18);
  // One request takes all levels that are reached, so the second finds nothing left.
  expect([take(1) > 0, take(1)]).toEqual([true, 0]);

  const order = { type: rechargeType.zhanling, typeId: WEEKLY };
  const mayBuy = (typeIdEx: number) =>
    !!friend.ask('connector.shopHandler.rechargeCreate', { ...order, typeIdEx }).id;
  // Tier 2 is the one for sale; 1 and 4 are turned down.
  expect([mayBuy(1), mayBuy(4), mayBuy(2)]).toEqual([false, false, true]);
});

test('boxes beyond the last level stay in sight while they are opened', async () => {
  const play = await startAt();
  giveAll(play.player, [[POINTS, 3250]]);
  await play.reload();
  await openList(play);
  await play.tap('wo_10001', 0.5);
  const page = play.find('activityWarOrder')!.getComponentInChildren(WarOrderPage)!;
  // Takes the levels first, leaving just the two boxes. It is not awaited, since the loop below
  // closes the reward windows.
  void page.getWarOrderAward(1);
  await play.run(1);
  for (const taken of [1, 2]) {
    // Several reward windows may lie on top of each other, and the box can be tapped only when
    // they are gone.
    while (play.views().at(-1) === 'rewardView') await play.tap('rewardView/确定', 0.5);
    // Looked up anew in each round, so the test does not hold on to a row that a redraw may have
    // replaced.
    await play.tap(page.node.getComponentInChildren(ActivityWOMaxLvExpItem)!.box, 1);
    expect(play.player.activities[WEEKLY]!.record).toMatchObject({ boxGetNum: taken });
  }
});

test('after the end of a war order its rewards can still be taken, but nothing can be bought', async () => {
  const play = await startAt();
  play.player.info.taskConditions = { ...play.player.info.taskConditions, 101: 10_020 };
  await play.reload();
  // The war order must have begun with a blank record before the next step replaces it.
  expect(play.player.activities[OF_BOXES]!.record).toMatchObject({ exp: 0 });
  play.player.activities[OF_BOXES]!.record = {
    exp: 120,
    stage: 0,
    rewardGets: {},
    taskGets: [],
    boxGetNum: 0,
  };
  // Moves past the end of the war order while its rewards are still waiting.
  play.clock.advance(4.5 * DAY * 1000);
  await play.reload();
  await play.run(1);
  // openWarOrder opens only what has an entry in activityTimeMap, so this also checks that an
  // ended war order with open rewards keeps its entry.
  sysData.sysFuncOpen.goHome(Functions.WAR_ORDER, 10_002);
  await play.run(1);
  expect(play.text('activityWarOrder')).toContain('活动已结束');
  expect(play.find('activityWarOrder/解锁高级开箱战令')).toBeUndefined();
  // The list stands where the next level begins.
  await play.drag('activityWarOrder/levelScroll', 0, -300);
  await play.run(1);
  await play.tap('activityWarOrder/领取');
  await takeReward(play);
  // Here 120 points are enough for two levels, while the weekly war order asks 200 for them.
  expect(play.player.activities[OF_BOXES]!.record).toMatchObject({ rewardGets: { 1: 1, 2: 1 } });
});

test('tasks of the war order bring its points; those for buyers wait for the purchase', async () => {
  const play = await startAt(/taskFinish/);
  // Completes the box task for buyers, so its refusal below can only come from the missing
  // purchase.
  contextOf(play.player).count(TaskConditionType.alone_openBox, 100);
  await play.run(0.5);
  const finish = (taskId: number) => finishTask(taskId);
  // An undefined answer means that the task was not paid. The free task then succeeds once and is
  // refused the second time.
  expect(await play.wait(finish(45_201))).toBeUndefined();
  expect(await play.wait(finish(45_101))).toBeDefined();
  expect(await play.wait(finish(45_101))).toBeUndefined();
  const { record } = play.player.activities[WEEKLY]!;
  // The points of a single task: neither the refused one nor the repetition added anything.
  expect(record).toMatchObject({ exp: 100, taskGets: [45_101] });
  expectAgreement(play);
  sysData.sysFuncOpen.goHome(Functions.WAR_ORDER);
  await play.run(0.5);
  await play.tap('activityWarOrder/战令任务');
  expect(play.text('activityWarOrder')).toContain('【高级战令】开启100个宝箱 100/100');
  // What it sells is presented once a day.
  setLocalStorage('envisage_preview', '');
  // Leaves the war order, enters it again and answers which view ends up on top.
  const opensWith = async () => {
    await play.tap('activityWarOrder/back', 0.5);
    sysData.sysFuncOpen.goHome(Functions.WAR_ORDER);
    await play.run(1);
    return play.views().at(-1);
  };
  expect(await opensWith()).toBe('activityEnvisagePreview');
  await play.tap('activityEnvisagePreview/close', 0.5);
  // The first opening has marked the day, so the second shows the war order itself.
  expect(await opensWith()).toBe('activityWarOrder');
});

test('a fund pays what the player has reached, and more after the purchase', async () => {
  const play = await startAt();
  await openList(play);
  await play.tap('fund_10001', 0.5);
  await play.tap('activityFund/领取');
  await takeReward(play);
  // Levels 5 and 8.
  expect(play.player.funds).toEqual({ bought: {}, taken: { 10001101: 1, 10001102: 1 } });
  await play.tap('activityFund/解锁');
  await play.run(3);
  await takeReward(play);
  expect(play.text('activityFund')).toContain('已购买');
  // The two levels already reached now owe the bought tier as well, so the dot is back.
  expect(playerData.activityRechargeData.checkFundRed(10_001)).toBe(true);
  await play.tap('activityFund/领取');
  await takeReward(play);
  // Each step goes from 1, the free tier, to 3, which adds the 2 of the bought tier.
  expect(play.player.funds).toEqual({ bought: { 1000101: 2 }, taken: { 10001101: 3, 10001102: 3 } });
  expect(playerData.activityRechargeData.checkFundRed(10_001)).toBe(false);
  expectAgreement(play);
});

test('a fund is not offered to anybody of whom nothing is known', async () => {
  // The client gets no fund record from the start, so it cannot know whether the fund has been
  // bought.
  const play = await startPlay({ faults: [['connector.shopHandler.fundGetInfo', { refuse: 500 }, 60]] });
  await play.run(1);
  openFund(10_001);
  await play.until(() => play.views().includes('activityFund'), 'the fund shows');
  // The fund can be looked at, but the button to buy it is missing until the record is there.
  expect(play.find('activityFund/解锁')).toBeUndefined();
  play.server.faults.clear();
  await play.reload();
  await play.run(1);
  openFund(10_001);
  await play.until(() => !!play.find('activityFund/解锁'), 'it can be bought');
});

test('a growth fund that was paid for stays within reach after its week, until all is taken', async () => {
  const play = await startAt();
  const GROWTH = 20_001;
  // Both tiers, of which only the first one is sold.
  play.player.funds = { bought: { [100 * GROWTH + 1]: 6 }, taken: {} };
  play.player.info.taskConditions = { ...play.player.info.taskConditions, 101: 10_060 };
  // The growth path's own entrance is shown for 14 days only, so after 20 the fund has to be
  // reached through the list.
  play.clock.advance(20 * DAY * 1000);
  await play.reload();
  await play.run(1);
  expect(playerData.activityRechargeData.getFundRed()).toBe(true);
  await openList(play);
  await play.tap(`fund_${GROWTH}`, 0.5);
  // Both names appear because both tiers count as bought, although one of them is not for sale.
  expect(play.text('activityFund')).toContain('高级开服基金 至尊开服基金');
  await play.tap('activityFund/领取');
  await takeReward(play);
  const { activityRechargeData } = playerData;
  // With everything taken, the dot goes out and the fund leaves the list.
  expect([activityRechargeData.checkFundRed(GROWTH), listedFunds().some(({ id }) => id === GROWTH)]).toEqual([
    ...[false, false],
  ]);
});

test('whoever runs out of boxes hears of the fund that brings more, once a day', async () => {
  const play = await startAt();
  play.player.items[ItemIdStatic.ItemIdBox] = 0;
  await play.reload();
  await play.run(1);
  await play.tap('开箱 x0', 0.5);
  // The longer wait gives the question about the fund time to appear after the window closes.
  await play.tap('common_Access_methods/close', 5);
  await play.tap('confirmwindow/前往', 0.5);
  expect(play.text('activityFund')).toContain('开箱基金');
  await play.tap('activityFund/back', 1);
  await play.tap('开箱 x0', 0.5);
  await play.tap('common_Access_methods/close', 5);
  // The same steps lead to no question this time, because it has been asked today.
  expect(play.views()).toEqual(['homeView']);
});

test('a sign fund that is bought on the third day also pays for the days before', async () => {
  const play = await startAt();
  // Two days after the start is day 3, so two days have passed without a purchase.
  play.clock.advance(2 * DAY * 1000);
  await play.reload();
  await play.run(1);
  await openList(play);
  await play.tap(`sign_fund_${SIGN_FUND}`, 0.5);
  expect(play.text('sign_fund')).toContain('补领前');
  await play.tap('sign_fund/￥30');
  await play.run(3);
  await play.tap('sign_fund/一键领取');
  await takeReward(play);
  // One tap takes the two missed days and the current one.
  expect(play.player.activities[SIGN_FUND]!.record).toEqual({ buy: 1, getDays: [1, 2, 3] });
  expect(playerData.activityRechargeData.getSignFundRed()).toBe(false);
  expectAgreement(play);
});

test('a sign-in of the month is doubled for whoever pays, also afterwards', async () => {
  const play = await startAt();
  expect(hasDot(Functions.MONTH_SIGN)).toBe(true);
  sysData.sysFuncOpen.goHome(Functions.MONTH_SIGN);
  await play.run(0.5);
  const before = play.player.items[GOLD] ?? 0;
  await play.tap('activityMonthSignView/签到', 0.3);
  await takeReward(play);
  // Kept as the measure for the extra reward, which has to be just as large.
  const reward = (play.player.items[GOLD] ?? 0) - before;
  expect([reward > 0, hasDot(Functions.MONTH_SIGN)]).toEqual([true, false]);

  play.player.payments = { [dayNumber(play.server.now)]: 6 };
  // Fetches the record without a reload, so the open view has to notice the payment by itself.
  await play.wait(playerData.activityRechargeData.updateMonthSignInfo());
  await play.run(0.3);
  await play.tap('activityMonthSignView/领取充值奖励', 0.3);
  await takeReward(play);
  // The extra reward equals the first one, which makes twice the gold in all.
  expect([play.player.items[GOLD], hasDot(Functions.MONTH_SIGN)]).toEqual([before + 2 * reward, false]);

  play.clock.advance(DAY * 1000);
  await play.until(() => hasDot(Functions.MONTH_SIGN), 'the next day waits');
  // The sign-in reaches the server, but the client does not get its answer.
  play.server.faults.plan('connector.sevenSignHandler.monthSign', 'cut');
  await play.tap('activityMonthSignView/签到');
  await play.until(() => !hasDot(Functions.MONTH_SIGN), 'it is known that the day has been taken', 40);
  // Two days and not three: the lost answer has not led to a second sign-in.
  expect(play.player.monthSign?.days).toBe(2);
  expectAgreement(play);
});

test('sign-ins that the server refuses to tell are asked for again by their view, and never forgotten', async () => {
  const play = await startAt();
  // Plans a refusal of the next question about the sign-ins; later ones are answered again.
  const refuse = () => play.server.faults.plan('connector.sevenSignHandler.monthSignInfo', { refuse: 500 });
  refuse();
  await play.reload();
  await play.run(1);
  // Without a record the dot assumes that today is signed, so it stays dark.
  expect(hasDot(Functions.MONTH_SIGN)).toBe(false);
  sysData.sysFuncOpen.goHome(Functions.MONTH_SIGN);
  await play.run(0.5);
  // Loading the view has asked again, and this time the answer came.
  expect(hasDot(Functions.MONTH_SIGN)).toBe(true);
  refuse();
  await play.wait(playerData.activityRechargeData.fetchMonthSign());
  // A failed question leaves the earlier record in place, so the dot stays.
  expect(hasDot(Functions.MONTH_SIGN)).toBe(true);
});
