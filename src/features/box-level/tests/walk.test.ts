/*
 * Plays the box's level-up through the screen, by tapping texts and waiting for others to appear.
 * State is written straight into the test player's data and then reloaded, so that the client
 * learns of it. At the end of a course `expectAgreement` compares what both sides hold.
 */
import { expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';

test('a box level is paid for, waited for and reached', async () => {
  const play = await startPlay();
  await play.run(1);
  const { info } = play.player;
  // Four opened boxes are one short of the five required, so the tap must bring the hint and not
  // the view.
  info.taskConditions = { [TaskConditionType.alone_openBox]: 4 };
  await play.reload();
  await play.tap('箱子 Lv.1');
  await play.until(() => play.find('开启5个宝箱解锁') !== undefined, 'the player hears what is missing');

  Object.assign(info, { level: 5, taskConditions: { [TaskConditionType.alone_openBox]: 5 } });
  await play.reload();
  await play.tap('箱子 Lv.1');
  await play.until(() => play.find('下一等级: 2') !== undefined, 'the level shows');
  const coins = playerData.bag.getAmount(1002);
  await play.tap('升级', 0.2);
  await play.tap('升级', 0.2);
  // Level 1 takes two steps, and each costs the row's full `coin`.
  expect(playerData.bag.getAmount(1002)).toBe(coins - 2 * sysData.sysEquip.findByLvBoxRef(1)!.coin);
  await play.tap('开始升级', 30);
  expect(play.find('00:00:30')).toBeDefined();
  // Half of the minute is gone by now, so the end comes within these 40 seconds without another
  // tap.
  await play.until(() => play.find('下一等级: 3') !== undefined, 'the next level shows', 40);
  expect(info.boxLevel).toBe(2);
  expectAgreement(play);
  await play.tap('box_level_view/close', 0.2);
  expect(play.find('箱子 Lv.2')).toBeDefined();
});

test('a step whose answer got lost with the connection counts all the same', async () => {
  const play = await startPlay();
  await play.run(1);
  Object.assign(play.player.info, { level: 5, taskConditions: { [TaskConditionType.alone_openBox]: 5 } });
  await play.reload();
  await play.tap('箱子 Lv.1');
  await play.until(() => play.find('下一等级: 2') !== undefined, 'the level shows');
  // The request takes effect but its answer is lost, so the client must learn of the paid step by
  // another way than the reply.
  play.server.faults.plan('connector.equipHandler.boxUpgrade', 'cut');
  await play.tap('升级');
  await play.until(() => playerData.role._roleData.boxUpStage === 1, 'the player hears of it', 30);
  expectAgreement(play);
  await play.tap('升级', 0.2);
  await play.tap('开始升级', 0.5);
  // A second may pass before the look, so either reading is right.
  expect(play.find('00:01:00') ?? play.find('00:00:59')).toBeDefined();
  expectAgreement(play);
});
