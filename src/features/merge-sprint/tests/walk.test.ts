/*
 * Plays the sprint against the test server, twice through the page or its payments and once
 * through bare requests of a second player. The ids follow from the tables: 39101 is the first
 * task of day 1, 39150 its free gift and 39151 its first paid one. Progress comes from counting
 * opened boxes on the server, and days pass by moving the clock.
 */
import { expect, test } from 'vitest';
import type { SprintRecord } from '#features/merge-sprint/rows';
import { contextOf } from '#server/context';
import type { Player } from '#server/players';
import { Friend } from '#server/testing/friend';
import { MsgCode } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { payMgr } from '#startup/payment/pay-mgr';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, type PlayOptions, startPlay } from '#tests/play/bench';
import { MergeSprintDay } from '../sprint-view';

const SPRINT = 3_900_001;
const FEAST = 'activity_list_4100001';
const OPTION = 'connector.gActivityHandler.onActivityOption';
const PAGE = 'activityMergeServersSprint';

const recordOf = (player: Player) => player.activities[SPRINT]!.record as SprintRecord;

/**
 * Spreads the conditions there are, so that setting this one keeps the others.
 */
function passStages({ info }: Player): void {
  info.taskConditions = { ...info.taskConditions, [TaskConditionType.value_stagePass]: 10_010 };
}

/**
 * The stages are set on the server's player before the reload, so that the game starts again with
 * them.
 */
async function openPage(options?: PlayOptions): Promise<Play> {
  const play = await startPlay(options);
  passStages(play.player);
  await play.reload();
  // The entry may be out of sight behind the button for more.
  if (!play.find(FEAST)) await play.tap('activityList/更多', 0.5);
  await play.tap(FEAST, 1);
  await play.tap('aggActivityView/合服冲刺', 1);
  expect(play.find('天天完成任务  赢取冲刺大奖')).toBeDefined();
  return play;
}

test('the page opens where something waits; tasks are claimed and count for a milestone; later days wait', async () => {
  const play = await openPage();
  await play.tap(`${PAGE}/领取`, 0.5);
  await play.tap('rewardView/确定');
  expect(recordOf(play.player).buyRecord).toEqual({ 39150: 1 });
  await play.tap(`${PAGE}/每日任务`);
  // 160 boxes reach the targets 30, 80 and 150 but not 300, hence three claims below and a fourth
  // task left over.
  contextOf(play.player).count(TaskConditionType.alone_openBox, 160);
  await play.until(() => play.text(PAGE).includes('开启30个宝箱 30/30'), 'the progress shows');
  for (let i = 0; i < 3; i++) {
    await play.tap(`${PAGE}/taskSV/领取`, 0.5);
    await play.tap('rewardView/确定');
  }
  expect(play.text(PAGE)).toMatch(/每日礼包 开启300个宝箱/);
  await play.tap(`${PAGE}/第2天`);
  expect(play.find('合服天数达到2天解锁')).toBeDefined();
  expect(recordOf(play.player).taskReward).toEqual({ 39101: 1, 39102: 1, 39103: 1 });
  expectAgreement(play);

  // That all tasks of a day are done says nothing of its gifts.
  contextOf(play.player).count(TaskConditionType.alone_openBox, 140);
  // With the 140 boxes just counted the sum is 300, which completes the last task of day 1.
  await play.run(0.5);
  await play.tap(`${PAGE}/taskSV/领取`, 0.5);
  await play.tap('rewardView/确定');
  play.clock.advance(DAY * 1000);
  await play.run(1);
  // Day 1 has to lose the choice first, since the chosen day does not show the mark for completed.
  await play.tap(`${PAGE}/第2天`, 0.5);
  const isDone = () => play.find(PAGE)!.getComponentsInChildren(MergeSprintDay)[0]!.complete.active;
  const onTasks = isDone();
  await play.tap(`${PAGE}/每日礼包`, 0.5);
  expect([onTasks, isDone()]).toEqual([true, false]);
});

// The second order repeats the first exactly. One OK in the list of codes and one error show that
// it was refused.
test('a gift is paid for once', async () => {
  // The refusal is expected to leave an error, so its pattern is named up front.
  const play = await openPage({ errors: /rechargeCreate/ });
  const order = { type: rechargeType.task7Gift, typeId: 39_151, typeIdEx: SPRINT, rechargeId: 6 };
  const codes: number[] = [];
  const buy = () => payMgr.pay({ ...order, productName: '' }, ({ code }) => void codes.push(code));
  buy();
  await play.until(() => codes.length > 0, 'it comes');
  buy();
  await play.until(() => play.errors.length > 0, 'the second one is refused');
  expect(codes).toEqual([MsgCode.OK]);
  await play.run(0.5);
  expect(playerData.actAlchemyData[SPRINT]).toMatchObject({ buyRecord: { 39151: 1 } });
  expectAgreement(play);
});

test('tasks, milestones and gifts are refused before their time, and a second time', async () => {
  const play = await startPlay();
  const bob = new Friend(play, 'bob');
  passStages(bob.player);
  // Gives true for each id that the server accepts, in the order asked, so a repeated id tests the
  // second time.
  const ask = (opt: number, ...ids: number[]) =>
    ids.map(taskId => {
      const requestContent = JSON.stringify({ opt, taskId });
      return !bob.ask(OPTION, { actId: SPRINT, requestContent }).errorCode;
    });
  // No box has been opened, 39201 belongs to day 2, and 2001 is not an id of the sprint.
  expect(ask(1, 39_101, 39_201, 2001)).toEqual([false, false, false]);
  // The free gift goes through once; 39151 has a price and 39250 is for day 2.
  expect(ask(3, 39_150, 39_150, 39_151, 39_250)).toEqual([true, false, false, false]);
  contextOf(bob.player).count(TaskConditionType.alone_openBox, 160);
  // Three finished tasks are enough for milestone 1 although none is claimed yet; milestone 2
  // needs 7.
  expect(ask(2, 1, 1, 2)).toEqual([true, false, false]);
  expect(ask(1, 39_101, 39_101)).toEqual([true, false]);
  // What has not been done that day can still be done on the next ones.
  play.clock.advance(DAY * 1000);
  // The boxes of day 1 still pay for 39102 but do not count for 39201, which needs the 30 opened
  // next.
  expect(ask(1, 39_102, 39_201)).toEqual([true, false]);
  contextOf(bob.player).count(TaskConditionType.alone_openBox, 30);
  expect(ask(1, 39_201)).toEqual([true]);
});
