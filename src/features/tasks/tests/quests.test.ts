/*
 * Plays the task screen against a test server and compares what the player sees, what the client
 * holds and what the server keeps. Progress is made on the server through contextOf, reaches the
 * client while play.run lets time pass, and is then claimed by taps on the rows. The tests cover
 * points and chests up to the change of day, achievements that follow one another, and a claim
 * whose answer gets lost. Rows are read anew after a claim, as claiming changes their order.
 */
import { expect, test } from 'vitest';
import { type QuestObj, QuestViewItem } from '#features/tasks/quest-obj';
import type { QuestView } from '#features/tasks/quest-view';
import { contextOf } from '#server/context';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { getSecond } from '#state/utils/server-time';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { TrackStepItem } from '#ui/kit/track';

const { alone_openBox, total_activeCoin, total_activeWeekCoin, value_playerLevel } = TaskConditionType;

async function openQuests(play: Play): Promise<QuestView> {
  play.unlock(Functions.TASKS);
  await play.reload();
  await play.tap('任务', 0.2);
  await play.until(() => play.views().includes('questView'), 'the tasks open');
  await play.run(0.3);
  return play.find('questView')!.components.find((each): each is QuestView => 'isBtnRed' in each)!;
}

const points = () =>
  [total_activeCoin, total_activeWeekCoin].map(kind => playerData.role.getTaskConditions(kind));
const rowsOf = ({ content }: Pick<QuestObj, 'content'>) =>
  content.content.children.map(row => row.getComponent(QuestViewItem)!);
const firstChest = ({ track }: QuestObj) => track.steps.content.children[0]!.getComponent(TrackStepItem)!;

test('tasks of the day bring points, points open chests, and the next day begins anew', async () => {
  const play = await startPlay();
  const { day } = await openQuests(play);
  const [first] = rowsOf(day);
  contextOf(play.player).count(alone_openBox, 10);
  await play.run(0.5);
  expect(hasDot(Functions.TASKS)).toBe(true);
  await play.tap(first!.getNode, 0.5);
  // The claim brings 20 points for the day and none for the week, which puts the track at a fifth.
  expect([points(), day.track.bar.progress]).toEqual([[20, 0], 0.2]);
  const claimed = rowsOf(day).map(({ maskNode }) => maskNode.active);
  // The first claimed row is also the last row, so exactly one is claimed and it has moved to the
  // end.
  expect(claimed.indexOf(true)).toBe(claimed.length - 1);
  await play.tap('rewardView/close', 0.5);

  const { item, light } = firstChest(day);
  expect(light.active).toBe(true);
  const before = play.player.items[1003];
  await play.tap(item, 0.5);
  expect([play.player.items[1003], light.active]).toEqual([before! + 10, false]);
  await play.tap('rewardView/close', 0.5);
  await play.tap(item, 0.2);
  await play.until(() => !!play.find('已领取'), 'he is told that he has it');
  expectAgreement(play);

  const midnight = dayStart(dayNumber(getSecond()) + 1);
  // The clock takes milliseconds while the calendar counts seconds; stopping 2 seconds short lets
  // the day change during the run that follows.
  play.clock.advance((midnight - getSecond() - 2) * 1000);
  await play.run(10);
  expect(points()[0]).toBe(0);
  expect(rowsOf(day).some(({ maskNode }) => maskNode.active)).toBe(false);
  expectAgreement(play);
});

test('achievements show one by one', async () => {
  const play = await startPlay();
  const { achievements } = await openQuests(play);
  // The level is raised on the server and its condition is counted there; the client's role is set
  // separately below.
  play.player.info.level = 25;
  contextOf(play.player).reach(value_playerLevel, 25);
  await play.run(0.2);
  playerData.role.setLv(25);
  await play.tap('questView/成就', 0.3);
  const first = () => rowsOf(achievements)[0]!;
  for (const title of ['升到10级', '升到20级']) {
    expect(first().titLb.text).toBe(title);
    await play.tap(first().getNode, 0.5);
    await play.tap('rewardView/close', 0.5);
  }
  // Level 25 is short of 30, so this one is still running, and its place in the list is left open.
  expect(rowsOf(achievements).map(({ titLb }) => titLb.text)).toContain('升到30级');
  expect(playerData.role.taskStatus).toEqual(play.player.info.taskStatus);
});

test("a reward whose answer is lost is the player's all the same", async () => {
  const play = await startPlay({ errors: /time out|taskFinish/ });
  const { day } = await openQuests(play);
  contextOf(play.player).count(alone_openBox, 10);
  await play.run(0.3);
  // Has to be planned before the tap, as it is the tap that sends the request.
  play.server.faults.plan('connector.playerHandler.taskFinish', 'cut');
  await play.tap(rowsOf(day)[0]!.getNode, 0.2);
  await play.until(() => rowsOf(day).some(({ maskNode }) => maskNode.active), 'it shows as claimed', 60);
  expect(points()[0]).toBe(20);
  expectAgreement(play);
});
