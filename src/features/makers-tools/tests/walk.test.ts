/*
 * Plays the tools of game masters as a user would, with taps and typed text, and then compares the
 * state of the test's player with what the client holds. A spied getter switches masters on before
 * each test. The last test switches them off and sends requests as another player, without going
 * through the screen.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Friend } from '#server/testing/friend';
import { settings } from '#settings';
import { cvSdk } from '#startup/platform/cv-sdk';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const SOUL_STONE = 1057;

beforeEach(() => {
  vi.spyOn(settings, 'hasGameMasters', 'get').mockReturnValue(true);
});

async function openPanel(): Promise<Play> {
  const play = await startPlay();
  await play.run(0.5);
  await play.tap('tools/GM', 0.2);
  return play;
}

test('a tester gives himself a level, counters and mails', async () => {
  const play = await openPanel();
  const { player } = play;
  // The first tap hides what is shown around the panel, the second brings the same nodes back.
  await play.tap('tools/隐藏显示', 0.2);
  expect(play.find('开箱 x100')).toBeUndefined();
  await play.tap('tools/隐藏显示', 0.2);
  expect(play.find('开箱 x100')).toBeDefined();
  // Some uses are noted first, so that the check below can see the reset remove them.
  player.cycles[CycleOperType.Day0_guajiAd] = 3;
  await play.tap('tools/添加等级', 1);
  await play.tap('tools/刷新广告', 1);
  expect([player.info.level, playerData.role._roleData.level]).toEqual([120, 120]);
  expect(player.cycles[CycleOperType.Day0_guajiAd]).toBeUndefined();

  const before = player.mails?.length ?? 0;
  await play.tap('tools/发送邮件', 0.5);
  // With only the id filled in no mail may go out, so the number of mails has to stay the same.
  await play.type('gmMailview/id', '1');
  await play.tap('gmMailview/发送', 0.5);
  expect(player.mails?.length ?? 0).toBe(before);
  await play.type('gmMailview/args', '[]');
  await play.type('gmMailview/reward', '[[1003,7]]');
  await play.type('gmMailview/numBox', '3');
  await play.tap('gmMailview/发送', 1);
  // The typed number gives three new mails. Only the last reward of each is compared, whatever
  // else a mail holds.
  expect(player.mails?.slice(before).map(({ rewards }) => rewards.at(-1))).toEqual(Array(3).fill([1003, 7]));
});

test('items are found by name, chosen and added; a fight is shown as the server has decided it', async () => {
  const play = await openPanel();
  await play.tap('tools/添加道具', 0.5);

  await play.type('gmMainView/searchBox', '研究许可证');
  await play.run(0.2);
  await play.tap('gmMainView/112030', 0.2);
  await play.type('gmMainView/numBox', '12');
  await play.tap('gmMainView/添加', 1);
  expect(playerData.bag.getAmount(112_030)).toBe(12);
  await play.tap('gmMainView/按编号添加', 0.5);
  await play.type('add_item/id', String(SOUL_STONE));
  await play.type('add_item/num', '5');
  await play.tap('add_item/添加', 1);
  await play.type('add_item/allnum', '2');
  await play.tap('add_item/批量添加', 1);
  // The batch adds to the ids chosen in the view before, here 112030 alone: 12 + 2 = 14, while the
  // stone added by its id keeps its 5.
  expect([playerData.bag.getAmount(112_030), playerData.bag.getAmount(SOUL_STONE)]).toEqual([14, 5]);
  expectAgreement(play);
  await play.tap('add_item/close', 0.5);
  await play.tap('gmMainView/close', 0.5);

  await play.tap('tools/GM测试', 0.5);
  await play.type('gmview1/id', 'fightMonsterRecord');
  await play.type('gmview1/num', '{"monsterId":1001}');
  await play.tap('gmview1/执行', 0.5);
  // The result opens only when the duel has been played to its end, so the wait has a wide limit.
  await play.until(() => play.views().includes('playerDuelResult'), 'the fight ends', 150);
});

test('nobody else commands anything', async () => {
  vi.spyOn(settings, 'hasGameMasters', 'get').mockReturnValue(false);
  const play = await startPlay();
  await play.run(0.5);
  // With masters off the panel destroys its own node at the start.
  expect(play.find('GMTools')).toBeFalsy();
  const bob = new Friend(play, 'bob');
  const level = JSON.stringify({ level: 50 });
  expect(bob.ask('connector.testHandler.addItem', { itemId: 1002, amount: 1 }).errorCode).toBeTruthy();
  // `constructor` is a name that plain objects inherit, so looking up a command by name could find
  // it although nobody has defined it. It has to be refused like a real command.
  const commands = ['changeLevel', 'constructor'].map(sMethod =>
    bob.ask('connector.testHandler.gmOption', { sMethod, lParams: level }),
  );
  expect(commands.every(({ errorCode }) => errorCode)).toBe(true);

  // Masters are on again here, so the refusal has to come from `isCorvane` or from the name of the
  // command.
  vi.spyOn(settings, 'hasGameMasters', 'get').mockReturnValue(true);
  vi.spyOn(cvSdk, 'isCorvane', 'get').mockReturnValue(true);
  expect(
    bob.ask('connector.testHandler.gmOption', { sMethod: 'constructor', lParams: level }).errorCode,
  ).toBeTruthy();
});
