/*
 * Plays the activity panels through a bench that holds a client and a test server together. A test
 * starts a play, lets its time run, taps nodes by name or path, and compares what the client keeps
 * in playerData with what the server keeps in play.player. Refused and lost answers are planned in
 * the faults of the server, and loads that fail are set through play.missing. Time passes by
 * play.run for seconds that are played, and by play.clock.advance for jumps in milliseconds. One
 * test leaves the screens alone and asks the server directly as a friend.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { contextOf } from '#server/context';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { activityKinds } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { startHomeStage } from '#tests/home-stage';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { ageArea } from '#tests/play/unlock';
import { hasEntryDot } from '#ui/home/side/entry-dot';

const PANEL = 'activity_list_2000001';
const SIGN_IN = 2_200_001;
const FEAST = 'activity_list_4100001';
const FEAST_SIGN_IN = 2_200_002;
const LIST = 'connector.gActivityHandler.onActivityList';

/**
 * A player without any coins has no entry for them, which counts as 0, so differences before and
 * after a claim still work.
 */
const coins = ({ player }: Play) => player.items[ItemIdStatic.ItemIdCoin] ?? 0;

// The getter replaced in the test of the shared button would otherwise stay replaced for the tests
// after it.
afterEach(() => vi.restoreAllMocks());

/**
 * The server learns of the stage first and gets a moment to act on it; then the event tells the
 * client. The other way round the client could ask about an activity that the server has not
 * opened yet.
 */
async function passStage(play: Play, stage: number): Promise<void> {
  contextOf(play.player).reach(TaskConditionType.value_stagePass, stage);
  await play.run(0.1);
  overallEventTarget.emit('StagePass');
}

test('a sign-in is claimed once, though its answer got lost, and all dots on the way go out', async () => {
  const play = await startPlay();
  await play.run(0.5);
  // Nothing else waits there.
  for (const pack of [24_001, 24_002])
    await play.wait(gameApi.activityApi.requestActivityGetReward(2_400_001, pack, 1));
  // The node is kept, because its dot is looked at again after the claim.
  const button = play.find(PANEL)!;
  expect(hasEntryDot(button)).toBe(true);
  await play.tap(button);
  await play.until(() => !!play.find('领取'), 'the page shows');
  await play.run(0.3);
  expect(play.text('activityEveryday')).toContain('累计登录1天');
  const before = coins(play);
  // The claim takes effect on the server but its answer is lost, so the client has to find out by
  // itself that the day is done. Coins are compared with the amount before: a reward given twice
  // would show as 40_000 instead of 20_000.
  play.server.faults.plan('connector.gActivityHandler.onGetReward', 'cut');
  await play.tap('领取');
  await play.until(() => !play.find('领取'), 'the day is done');
  expect(coins(play) - before).toBe(20_000);
  // The record that the client rebuilt must equal the one on the server, not just look claimed.
  expect(playerData.actAlchemyData[SIGN_IN]).toEqual(play.player.activities[SIGN_IN]!.record);
  await play.run(1);
  expect(hasEntryDot(button)).toBe(false);
  expectAgreement(play);
});

test('a stage opens an activity 3 seconds later; at its end its page says so, and the button goes', async () => {
  const play = await startPlay();
  await play.run(0.5);
  // Among many it may be folded away.
  const hasButton = () =>
    playerData.activityData.activityListView!.entries.some(({ name }) => name === FEAST);
  expect(hasButton()).toBe(false);
  await passStage(play, 10_010);
  // Together the two waits enclose the delay of 3 seconds: at 2.5 the button must still be
  // missing, at 3.5 it must be there.
  await play.run(2.5);
  expect(hasButton()).toBe(false);
  await play.run(1);
  expect(hasButton()).toBe(true);
  // When the button is folded away, the entry for more has to be opened before the feast can be
  // tapped.
  if (!play.find(FEAST)) await play.tap('activityList/更多', 0.5);
  await play.tap(FEAST);
  await play.until(() => !!play.find('aggActivityView'), 'the feast shows');
  await play.tap('aggActivityView/开箱战令', 0.5);
  await play.until(() => !!play.find('开启宝箱升级，每级都有奖励'), 'a war order has texts of its own there');
  await play.tap('aggActivityContainerView/back', 0.5);
  await play.tap('aggActivityView/庆典签到');
  await play.until(() => !!play.find('领取'), 'its page shows');
  await play.run(0.3);
  await play.tap('领取');
  await play.run(0.5);
  await play.tap('rewardView/确定');
  expect(play.player.activities[FEAST_SIGN_IN]!.record).toMatchObject({ rewards: [1] });

  // The end is kept in seconds, as is the time of the server, while the clock advances in
  // milliseconds. With 100 seconds left it jumps 98_000, so that the last two seconds pass while
  // the page is open.
  const left = playerData.activityData.activityTimeMap.get(FEAST_SIGN_IN)! - play.server.now;
  play.clock.advance((left - 2) * 1000);
  await play.until(() => !!play.find('活动已结束'), 'the page says that it is over');
  await play.run(4);
  // Both the container and the page inside it have names that begin this way, so an empty list
  // means that neither stayed behind.
  const views = play.views().filter(name => name.startsWith('agg'));
  expect([views, hasButton()]).toEqual([[], false]);
});

test('a panel of the day that could not be loaded opens with the next tap; what ends in it takes tab and page along', async () => {
  // Without its first letter the pattern matches the word with a capital as well as a small e.
  const play = await startPlay({ errors: /veryday/ });
  await play.run(0.5);
  play.missing = /veryday/;
  await play.tap(PANEL, 0.5);
  expect(play.find('载入失败,请重试!')).toBeDefined();
  play.missing = undefined;
  await play.tap(PANEL);
  await play.until(() => !!play.find('activity_signin'), 'the page shows');
  // So does one of its pages.
  play.missing = /daily_task/;
  await play.tap('activityEveryday/每日任务', 0.5);
  expect(play.find('activity_signin')).toBeUndefined();
  play.missing = undefined;
  await play.tap('activityEveryday/每日任务');
  await play.until(() => !!play.find('activity_daily_task'), 'the other page shows');
  await play.tap('activityEveryday/每日签到', 0.5);
  // Removes the activity on the client alone and then announces an update, which is how the open
  // panel learns that something in it has ended.
  playerData.activityData.activityMap.delete(SIGN_IN);
  overallEventTarget.emit('HomeEnterUpdate');
  await play.run(0.2);
  // In this order: the message is there, the page is gone, and so is its tab.
  const left = ['活动已结束', 'activity_signin', '每日签到'].map(name => !!play.find(name));
  expect(left).toEqual([true, false, false]);
});

test('a list that fails leaves all as it was, and who asks twice gets one answer', async () => {
  const play = await startPlay();
  await play.run(0.5);
  const { activityMap, activityListView: list } = playerData.activityData;
  // Copied before the failure, since the map itself may be changed in place.
  const known = [...activityMap.keys()];
  play.server.faults.plan(LIST, { refuse: 500 });
  await play.wait(list!.requestActivityList());
  expect([...activityMap.keys()]).toEqual(known);
  // toBe compares identity: a second call made while the first is under way must return the very
  // same promise.
  expect(list!.requestActivityList()).toBe(list!.requestActivityList());
  // After everything is forgotten the list has to come back without a request from the test, and
  // with one entry for the activities rather than doubled ones.
  playerData.activityData.forget();
  await play.run(1);
  expect(list!.entries.filter(({ name }) => name.startsWith('activity_list'))).toHaveLength(1);
});

test('a list that the login did not bring comes a little later', async () => {
  const play = await startPlay({ faults: [[LIST, { refuse: 500 }, 2]] });
  await play.run(2);
  expect(play.find(PANEL)).toBeUndefined();
  await play.until(() => !!play.find(PANEL), 'the activities show', 6);

  // One that never closes may come without a time for it.
  const { activityData } = playerData;
  // Taking closeTime out leaves entries without any end. Clearing out the old ones must keep them
  // all, so a missing time may not be read as one that has passed.
  const endless = [...activityData.activityMap.values()].map(({ closeTime, ...entry }) => entry);
  activityData.replace(endless);
  activityData.endOld();
  expect(activityData.activityMap.size).toBe(endless.length);
});

test('a page asks again for what the server has refused at the login, of which nobody knows whether it waits', async () => {
  const play = await startPlay({
    faults: [['connector.gActivityHandler.onActivityInfo', { refuse: 500 }, 90]],
  });
  play.player.info.level = 60;
  // The level was changed on the server, so the client has to log in again to see it, this time
  // with the planned refusals.
  await play.reload();
  await play.run(0.5);
  expect(playerData.actAlchemyData).toEqual({});
  const activities = [...playerData.activityData.activityMap.values()];
  // No record has arrived, so undefined is passed in its place, and each kind decides whether
  // something unknown deserves a dot.
  const waiting = activities.filter(each => activityKinds.get(each.actType)?.isRed?.(each, undefined));
  // It gathers others, and has their flags.
  expect(waiting.map(({ actId }) => `activity_list_${actId}`)).toEqual([PANEL]);
  play.server.faults.clear();
  await play.tap(PANEL);
  await play.until(() => !!play.find('领取'), 'the day can be claimed');
});

test('several activities can share one button, which has their dots', async () => {
  const { play } = await startHomeStage();
  const { activityData } = playerData;
  // One group with the id 1 holds the sign-in. Its button appears under the negated id, as
  // activity_list_-1.
  const shared = new Map([[1, { id: 1, activities: [SIGN_IN], height: 1 }]]);
  vi.spyOn(sysData.sysActivity, 'activitySEnterConfigs', 'get').mockReturnValue(shared);
  // The list was already built from the real table, so it is dropped and requested again while the
  // replaced getter is in force.
  activityData.forget();
  await play.wait(activityData.activityListView!.requestActivityList());
  await play.run(0.2);
  // Among so many it may be folded away.
  const button = activityData.activityListView!.entries.find(({ name }) => name === 'activity_list_-1')!;
  expect([play.text(button), hasEntryDot(button)]).toEqual(['冲榜活动', true]);
});

test('days are counted once, and only what is due, open and running is given', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  // An answer without an error code counts as 0, which means that the claim succeeded.
  const claim = (actId: number, operType: number) =>
    bob.ask('connector.gActivityHandler.onGetReward', { actId, operType, operValue: 1 }).errorCode ?? 0;
  const days = () => bob.ask('connector.gActivityHandler.onActivityInfo', { actId: SIGN_IN }).responseContent;
  expect(JSON.parse(days()!)).toMatchObject({ days: 1 });
  // The claims run in this order on the first day: 2 is not due yet, 0 and 99 are no days of the
  // sign-in, 1 succeeds, and the second 1 is refused because it is already claimed.
  expect([2, 0, 99, 1, 1].map(day => claim(SIGN_IN, day) !== 0)).toEqual([true, true, true, false, true]);
  expect([claim(FEAST_SIGN_IN, 1), claim(7, 1)].includes(0)).toBe(false);
  play.clock.advance(DAY * 1000);
  // Asking twice on the second day must give 2 both times; a count raised by each request would
  // give 2 and then 3.
  expect([days(), days()].map(text => JSON.parse(text!).days)).toEqual([2, 2]);
  expect([claim(SIGN_IN, 2), claim(SIGN_IN, 3) !== 0]).toEqual([0, true]);

  // Opens the feast on the server; there is no client of bob that would need the event.
  contextOf(bob.player).reach(TaskConditionType.value_stagePass, 10_010);
  expect(claim(FEAST_SIGN_IN, 1)).toBe(0);
  // By now the feast has ended, so the next claim is refused.
  play.clock.advance(5 * DAY * 1000);
  expect(claim(FEAST_SIGN_IN, 2)).not.toBe(0);
});

/** With the activities of a later day, as on a device that knows none of them. */
async function startOnDay(day: number): Promise<Play> {
  // Level, age of the area and the forgotten memory all have to be in place before the reload,
  // because the new login is what takes them up.
  const play = await startPlay();
  play.player.info.level = 15;
  ageArea(play.player, day);
  play.memory.delete('AutoOpenActivity');
  await play.reload();
  return play;
}

/**
 * Filtering makes a new array, so sorting it leaves the order of the client's own list untouched.
 */
const entriesOf = (names: readonly string[]) =>
  playerData.activityData
    .activityListView!.entries.filter(({ name }) => names.includes(name))
    .sort((a, b) => a.priority - b.priority)
    .map(({ name }) => name);

test('a sign-in with a button of its own shows itself once, and its days are claimed there', async () => {
  const play = await startOnDay(15);
  await play.until(() => play.views().includes('activitySigninBenefits'), 'it shows itself', 60);
  await play.run(0.5);
  await play.tap('activitySigninBenefits/领取', 0.5);
  await play.tap('rewardView/确定', 0.5);
  expect(play.player.activities[700_001]!.record).toMatchObject({ rewards: [1] });
  expect(play.find('activitySigninBenefits/领取')).toBeUndefined();
  expectAgreement(play);
  // Fixed entries and activities stand in one order.
  const order = [PANEL, 'sevenDayBtn', 'order_gift_1', 'activity_list_700001', 'activity_list_600001'];
  // Entries that are absent on this day are dropped from the expected order too, so this checks
  // the order and not the presence.
  expect(entriesOf(order)).toEqual(order.filter(name => entriesOf(order).includes(name)));
});

test('a survey has its button until it is answered', async () => {
  const play = await startOnDay(6);
  const SURVEY = 'activity_list_1200001';
  // An entry can stand in the list without being active, so both are asked for.
  const isThere = () =>
    playerData.activityData.activityListView!.entries.some(({ name, active }) => name === SURVEY && active);
  await play.until(isThere, 'its button shows');
  await play.run(0.5);
  void playerData.activityData.activityListView!.gotoActivity(1_200_001);
  await play.until(() => play.views().includes('questionnaireView'), 'it opens');
  await play.run(0.5);
  await play.tap('questionnaireView/填写问卷', 0.5);
  expect(play.find('填写成功'), 'the platform says so').toBeDefined();
  expect(isThere()).toBe(false);
  // A new login builds the list afresh, which shows that the answer was kept beyond the running
  // client.
  await play.reload();
  await play.run(3);
  expect(isThere(), 'nor after the next login').toBe(false);
});
