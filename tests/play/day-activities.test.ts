/*
 * Plays the activities of the day, a timed event and the calendar, partly through the screen and
 * partly through requests of a second player. The tests change the server's player or move the
 * clock, let the play run so that the client catches up, and compare the text on the screen with
 * the activity records. The clock is advanced in milliseconds, while DAY and the server's time
 * count in seconds, hence the factor 1000 throughout. Waits between taps give windows time to
 * open.
 */
import { expect, test } from 'vitest';
import { systemUsed } from '#server/activities/system-use';
import { contextOf } from '#server/context';
import { Friend } from '#server/testing/friend';
import { MsgCode } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { payMgr } from '#startup/payment/pay-mgr';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SystemActiveType } from '#state/public-def/activities';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import type { CommonDRankView } from '#ui/common/ranks/common-d-rank-view';
import { viewManage } from '#ui/views/view-manage';
import { expectAgreement } from './agreement';
import { type Play, startPlay } from './bench';

const PANEL = 'activity_list_2000001';
const [TASKS, PACKS, PAID_DAYS, PAID] = [2_300_001, 2_400_001, 2_500_001, 2_800_001];
const EVENT = 4_400_001;
const { ItemIdGold } = ItemIdStatic;

/**
 * Throws while the player has no entry for the activity, so a test that expects none has to look
 * at activities itself.
 */
const recordOf = (play: Play, actId: number) => play.player.activities[actId]!.record;

/**
 * An answer without an errorCode counts as a success, so true means that the claim was granted.
 */
const claimAs = (friend: Friend, actId: number, operType: number, operValue = 0) =>
  (friend.ask('connector.gActivityHandler.onGetReward', { actId, operType, operValue }).errorCode ?? 0) === 0;

/**
 * The panel is tapped open only if it isn't there yet, so the function also works for a change of
 * tabs.
 */
async function openTab(play: Play, name: string): Promise<void> {
  await play.run(0.5);
  if (!play.find('activityEveryday')) await play.tap(PANEL);
  await play.run(0.3);
  await play.tap(`activityEveryday/${name}`);
  await play.run(0.5);
}

test('a task of the day is claimed once, goes to the end of the list, and begins anew on the next day', async () => {
  const play = await startPlay();
  contextOf(play.player).count(TaskConditionType.alone_openBox, 30);
  // 300 seconds are 5 of the 10 minutes asked for, so only the task of the boxes can be claimed.
  play.player.cycles[CycleOperType.Day0_onlineSec] = 300;
  await openTab(play, '每日任务');
  expect(play.text('activity_daily_task')).toMatch(/开启30个宝箱 30\/30.*今日在线10分钟/);
  await play.tap('activity_daily_task/领取');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  // The same two tasks in reverse order: the claimed one has moved behind the unfinished one.
  expect(play.text('activity_daily_task')).toMatch(/今日在线10分钟.*开启30个宝箱/);
  expect(recordOf(play, TASKS)).toEqual({ day: 1, tasks: ['[1,23102]'] });
  expectAgreement(play);
  // Where the task itself doesn't say that it is claimed, the record does.
  playerData.role.setTaskStatus({ 23102: 30 });
  // The status set above has the progress 30 but no mark of a claim, and the event makes the list
  // look at it again. Only the record can keep the button away now.
  overallEventTarget.emit('TaskUpdate', {});
  expect(play.find('activity_daily_task/领取')).toBeUndefined();

  // Goes exactly to the start of the activity's second day. If it opened 10 hours ago, the clock
  // moves on by 14 hours.
  play.clock.advance(
    (playerData.activityData.activityOpenTimeMap.get(TASKS)! + DAY - play.server.now) * 1000,
  );
  await play.until(() => play.text('activity_daily_task').includes('开启40个宝箱'), 'the new tasks show');
  expect(recordOf(play, TASKS)).toMatchObject({ day: 2 });
  // The minutes of the day before do not count.
  expect(play.text('activity_daily_task')).toContain('今日在线10分钟 0/10');
});

test('minutes online count for whoever only looks on', async () => {
  const play = await startPlay();
  await openTab(play, '每日任务');
  await play.run(125);
  // 125 seconds hold two whole minutes; the 5 seconds left over don't show.
  expect(play.text('activity_daily_task')).toContain('今日在线10分钟 2/10');
});

test('gifts: one for nothing, one for items, one for money, each within its limit', async () => {
  const play = await startPlay({ errors: /rechargeCreate/ });
  play.player.items[ItemIdGold] = 250;
  await play.reload();
  await openTab(play, '超值礼包');
  // The lower of two, which takes a video.
  await play.tap('activity_greatvalue_giftpack/免费');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  await play.tap('activity_greatvalue_giftpack/88');
  await play.run(0.3);
  await play.tap('confirmwindow/购买');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect(recordOf(play, PACKS)).toMatchObject({ buyGifts: { 24002: 1, 24003: 1 } });
  // The free gift brings 30 and the other one costs 88, so 250 becomes 192.
  expect(play.player.items[ItemIdGold]).toBe(250 + 30 - 88);
  expect(playerData.actAlchemyData[PACKS]).toEqual(recordOf(play, PACKS));

  // The goods are named twice over: typeId is the gift, typeIdEx the activity it belongs to. The 6
  // comes back below as the amount paid.
  const order = { type: rechargeType.shopGift, typeId: 24_004, typeIdEx: PACKS, rechargeId: 6 };
  const codes: number[] = [];
  payMgr.pay({ ...order, productName: '' }, ({ code }) => void codes.push(code));
  await play.until(() => codes.length > 0, 'the goods come');
  // The same order again, though the gift is used up. A refusal doesn't reach this callback, so
  // there is nothing to wait for but a few seconds in which codes must stay at one entry.
  payMgr.pay({ ...order, productName: '' }, ({ code }) => void codes.push(code));
  await play.run(3);
  // The second one was refused.
  expect(codes).toEqual([MsgCode.OK]);
  expect(recordOf(play, PACKS)).toMatchObject({ buyGifts: { 24004: 1 } });
  await play.run(1);

  // The payment counts for both activities that reward payments.
  expect(playerData.actAlchemyData[PAID]).toMatchObject({ recharge: 6 });
  // Here the amounts are kept under keys, 6 under 1, whereas the record before holds one plain
  // sum.
  expect(playerData.actAlchemyData[PAID_DAYS]).toMatchObject({ recharge: { 1: 6 } });
  expectAgreement(play);
});

test('what costs something, is used up or not reached is refused', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  // Only the first claim is good. The second finds 24001 used up, 24004 is sold for money and
  // 24003 for items, and the last two reward payments that bob has not made.
  const claims = [
    ...[24_001, 24_001, 24_004, 24_003].map(pack => claimAs(bob, PACKS, pack, 1)),
    ...[claimAs(bob, PAID, 6), claimAs(bob, PAID_DAYS, 6, 1)],
  ];
  expect(claims).toEqual([true, false, false, false, false, false]);
  // The shop does not sell them either.
  expect(bob.ask('connector.shopHandler.shopBuy', { shopId: 24_002, times: 1 }).errorCode).toBeTruthy();
  expect(
    bob.ask('connector.gActivityHandler.onActivityOption', {
      actId: PACKS,
      requestContent: JSON.stringify({ opt: 1, shopId: 24_001 }),
    }).errorCode,
  ).toBeTruthy();
});

test('an event pays for each use of its system, by day, and its best get a mail', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  // The box level is kept in two places, the task conditions and the player's info, and both are
  // set for both players.
  for (const { player } of [play, bob]) contextOf(player).reach(TaskConditionType.value_boxLevel, 5);
  play.player.info.boxLevel = 5;
  bob.player.info.boxLevel = 5;
  const strengthen = (times: number) => {
    for (let i = 0; i < times; i++) systemUsed(bob.player, SystemActiveType.strengthen);
  };
  strengthen(1);
  // A use before the event has begun leaves no record at all, not even one with a score of 0.
  expect(bob.player.activities[EVENT]).toBeUndefined();

  play.clock.advance(2 * DAY * 1000);
  strengthen(30);
  // Each use is worth 10 points: 30 uses make 300, all on the first day.
  expect(bob.player.activities[EVENT]!.record).toMatchObject({ dayScore: [300], score: 300 });
  // 1101 is granted once and then refused as already claimed; 300 points are not enough for 1105.
  expect([1101, 1101, 1105, 1201].map(task => claimAs(bob, EVENT, 1, task))).toEqual([
    ...[true, false, false, false],
  ]);
  play.clock.advance(DAY * 1000);
  strengthen(1);
  // 1102 can still be claimed a day late. 1201 was refused with 300 points on the first day, and
  // is refused again after a single use on the second.
  expect([1102, 1201].map(task => claimAs(bob, EVENT, 1, task))).toEqual([true, false]);

  // 310 points are enough for the places from 11 on, and three residents who have no better place have more.
  const ranks = bob.ask('area.areaHandler.activityRankGet', { activityId: EVENT, startPos: 0, endPos: 49 });
  // The first place open to 310 points is 11, and three are ahead: 11 + 3 = 14.
  expect(ranks).toMatchObject({
    selfRank: 14,
    list: expect.arrayContaining([expect.objectContaining({ id: bob.player.id, valueStr: '14' })]),
  });
  // The event ends within these two days, and the mail names the place that the ranking showed
  // before.
  play.clock.advance(2 * DAY * 1000);
  expect(bob.player.mails?.at(-1)).toMatchObject({ strlist: ['强化盛典', '14'] });
});

test('the event has its window once a day, its page behind the entrance, and its ranking', async () => {
  const play = await startPlay();
  // Beginners are not invited to anything.
  Object.assign(play.player.info, { level: 10, boxLevel: 5 });
  play.player.info.taskConditions = {
    ...play.player.info.taskConditions,
    [TaskConditionType.value_boxLevel]: 5,
  };
  play.clock.advance(2 * DAY * 1000);
  await play.reload();
  await play.until(() => !!play.find('activityActiveEquipTipsView'), 'it tells of the event', 30);
  await play.tap('activityActiveEquipTipsView/立即前往');
  await play.until(() => !!play.find('active_view'), 'its page shows');
  systemUsed(play.player, SystemActiveType.strengthen);
  systemUsed(play.player, SystemActiveType.strengthen);
  await play.run(1);
  expect(play.text('active_view')).toContain('积分：20');
  systemUsed(play.player, SystemActiveType.strengthen);
  await play.until(() => play.text('active_view').includes('积分：30'), 'the page follows', 8);
  // Sometimes a use brings more than its score.
  while (play.find('rewardView')) await play.tap('rewardView/确定', 0.5);
  await play.tap('active_view/领取');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect(recordOf(play, EVENT)).toMatchObject({ dayGets: [1101] });
  await play.tap('active_view/排行榜');
  await play.run(1);
  expect(play.text('commonDetailRankView')).toContain('3000');
  // The function is taken off its view and called without it, so it must not depend on this.
  const { getTopList } = viewManage.getTopView() as CommonDRankView;
  // Ten places are asked for, counted from 0 with both ends included. Of 45 to 54 only 45 to 49
  // exist, which makes five.
  const last = await play.wait(getTopList!(0, 45, 54));
  expect(last!.list, 'there are fifty places').toHaveLength(5);
  viewManage.getTopView()!.close();
  await play.run(0.5);

  // Stops two seconds before the end, so that the running client lives through the end itself
  // instead of finding the event already gone.
  const left = playerData.activityData.activityTimeMap.get(EVENT)! - play.server.now;
  play.clock.advance((left - 2) * 1000);
  await play.until(() => !!play.find('sys_tips'), 'it says that the event is over');
  await play.tap('sys_tips/确定');
  await play.run(0.5);
  // Confirming leaves nothing open above the home screen, so the event's page has closed as well.
  expect(play.views()).toEqual(['homeView']);
  await play.reload();
  await play.run(3);
  expect(play.find('activityActiveEquipTipsView')).toBeUndefined();
});

test('the calendar stands among the activities, and leads to what it shows', async () => {
  const play = await startPlay();
  play.unlock(Functions.CALENDAR);
  play.unlock(Functions.TASKS);
  await play.reload();
  // The entrance may be folded away, and is then reached by unfolding the rest first.
  if (!play.find('rightNode/活动')) await play.tap('rightNode/更多');
  await play.run(0.5);
  await play.tap('rightNode/活动');
  await play.run(0.5);
  await play.tap('活动日历');
  await play.until(() => !!play.find('activityCalendarView'), 'it shows');
  await play.run(0.3);
  // The s flag lets the match run across line breaks between the title and the mark of today.
  expect(play.text('activityCalendarView')).toMatch(/强化盛典.*（今天）/s);
  await play.tap('activityCalendarView/acDaySV/每日任务');
  await play.until(() => !!play.find('activityCalendarTipsView'), 'it explains the tasks');
  await play.run(0.3);
  await play.tap('activityCalendarTipsView/前往');
  await play.until(() => !!play.find('questView'), 'the tasks show');
  // Going there has closed both the calendar and its explanation.
  expect(play.views()).toEqual(['homeView', 'questView']);
});
