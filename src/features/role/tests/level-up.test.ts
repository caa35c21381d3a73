/*
 * Plays the level-up view as a player would: taps and long presses on buttons found by their text,
 * then a look at the level, bag and views that result. `startWith` does the common part, up to the
 * open view, and `closeTop` clears the views that come up on the way. Costs are summed from the
 * level table by `enoughFor`, but literals such as 29, 100 and the cap at level 5 rest on what the
 * tables hold, so a change of balance can break them.
 */
import { expect, test } from 'vitest';
import type { Fault } from '#server/connection/faults';
import { giveAll } from '#server/items';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const { ItemIdExp, ItemIdGold } = ItemIdStatic;
const LEVEL_UP = 'connector.playerHandler.onLevelUp';

/**
 * A function, like the one below, so that each expectation reads the state of that moment and not
 * the one at the start.
 */
const level = () => playerData.role._roleData.level;
const experience = () => playerData.bag.getAmount(ItemIdExp);

/** Experience for as many levels from the first one on. */
const enoughFor = (levels: number) =>
  sysData.sysHero.levelRef.slice(0, levels).reduce((sum, { consume }) => sum + consume, 0);

/**
 * `info` is laid over the player's own fields, so a test can begin at a later level or with tasks
 * done. Items and fields are changed after the start, hence the reload before the view is opened.
 */
async function startWith(amount: number, info: object = {}): Promise<Play> {
  const play = await startPlay();
  play.player.items[ItemIdExp] = amount;
  Object.assign(play.player.info, info);
  await play.reload();
  await play.tap('touxian_node');
  await play.until(() => play.find('level_up_view') !== undefined, 'the view of the level shows');
  await play.run(0.5);
  return play;
}

test('experience buys levels, by taps and by a long press', async () => {
  const play = await startWith(1000);
  // Taken before the first tap, as the score must have grown by the time it is compared.
  const score = playerData.attr.getFightScore();
  await play.tap('升级', 1);
  expect([level(), experience()]).toEqual([2, 1000 - enoughFor(1)]);
  expect(playerData.attr.getFightScore()).toBeGreaterThan(score);
  expectAgreement(play);

  // No distance and 1.5 seconds make this a long press. It buys the three levels from 2 to 5, so
  // with the first tap four entries of the table are paid.
  await play.drag('升级', 0, 0, 1.5);
  await play.run(0.5);
  expect([level(), experience()]).toEqual([5, 1000 - enoughFor(4)]);
  expect(play.text('level_up_view')).toMatch(/已满级/);
  expectAgreement(play);
});

test('a button that is held goes on once there is more experience', async () => {
  const play = await startWith(enoughFor(1));
  // By then the player has been told, once, that he has none left.
  const more = () =>
    playerData.bag.resultData(giveAll(play.player, [[ItemIdExp, enoughFor(2) - enoughFor(1)]]));
  // Falls within the three seconds of the press below: the first level uses up everything, and at
  // two seconds exactly the price of the second arrives.
  viewManage.scheduleOnce(() => void more(), 2);
  await play.drag('升级', 0, 0, 3);
  // The view of the sources is listed once, though the button stayed down without experience for a
  // while.
  expect([level(), play.views()]).toEqual([3, ['homeView', 'level_up_view', 'common_Access_methods_small']]);
});

test('whoever lacks experience is shown where it comes from', async () => {
  const play = await startWith(29);
  await play.tap('升级');
  await play.until(() => play.find('获取途径') !== undefined, 'the sources show');
  expect(level()).toBe(1);
});

test('at the cap of his title the player is led to the next one, whose tasks he can claim', async () => {
  const play = await startWith(500, {
    level: 5,
    taskStatus: { 4011: 5, 4012: 20, 4013: 10_003 },
    taskConditions: { 101: 10_003 },
  });
  await play.tap('已满级');
  await play.until(() => play.find('tittleView') !== undefined, 'the titles show');
  expect(play.find('已达头衔等级上限')).toBeDefined();
  await play.run(0.5);
  await play.tap('tittleView/可领取');
  await play.until(() => play.find('rewardView') !== undefined, 'the reward shows');
  await closeTop(play);
  expectAgreement(play);

  // Level 5 is the cap of the first title. Only one task was claimed by hand before this, and the
  // status -1 of all three shows that the others were claimed along with the step up.
  await play.tap('突破头衔', 1);
  expect(play.text('break_success')).toMatch(/见习冒险者.*冒险者/);
  await closeTop(play);
  await closeTop(play);
  expect(playerData.role._roleData.titleLevel).toBe(2);
  expect(playerData.bag.getAmount(ItemIdGold)).toBe(100);
  // Those of the tasks that he had not claimed have come too.
  expect(playerData.role.taskStatus).toMatchObject({ 4011: -1, 4012: -1, 4013: -1, 4021: 5 });
  expectAgreement(play);
  await closeTop(play);
  await play.tap('升级', 0.5);
  expect(level()).toBe(6);
});

test('a title with tasks left leads to where they are done', async () => {
  const play = await startWith(0);
  await play.tap('头衔晋升', 1);
  await play.tap('突破头衔', 0.5);
  expect(play.views()).toEqual(['homeView']);
});

test.each<[string, Fault]>([
  ['lost', 'drop'],
  ['cut off with the connection', 'cut'],
])('a level whose answer is %s is not lost', async (_, fault) => {
  const play = await startWith(100);
  // Planned before the tap, so that it hits the answer to this very request.
  play.server.faults.plan(LEVEL_UP, fault);
  await play.tap('升级');
  await play.until(() => level() === 2, 'the client hears of it all the same', 60);
  await play.run(1);
  expectAgreement(play);
});

/** Whatever lists rewards goes with a tap. */
async function closeTop(play: Play): Promise<void> {
  // The last view is the home screen, which has to stay. With nothing above it the call merely
  // lets half a second pass.
  if (play.views().length > 1) viewManage.getTopView()?.close();
  await play.run(0.5);
}
