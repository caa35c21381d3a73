import { expect, test } from 'vitest';
import { Friend } from '#server/testing/friend';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { PraticeView } from '../room/pratice-view';
import { PROTECTED } from '../rules';

const { ItemIdPratice: COIN, ItemIdPraticeQiyu: STONE } = ItemIdStatic;
const HALO = 101;

async function start(items: Record<number, number> = {}) {
  const play = await startPlay();
  const { player } = play;
  for (const id of [Functions.HOME_PARK, Functions.PRACTICE]) play.unlock(id);
  Object.assign(player.items, items);
  player.halo.n_lv = 15;
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 40;
  player.friends = [bob.player.id];
  await play.reload();
  const view = () => play.find('practiceView')!.getComponent(PraticeView)!;
  const point = (pos: number) => view().yard.items[pos - 1]!;
  await play.tap('家园', 1);
  await play.tap('park_view/练功房', 1);
  await play.until(() => playerData.pratice.room !== undefined, 'the room is there');
  await play.run(0.5);
  return { play, player, bob, view, point };
}

test('a halo practises, and brings home what it has earned', async () => {
  const { play, player, point } = await start();
  await play.tap(point(1), 1);
  await play.tap('array_view/开始修炼', 1);
  expect(point(1).vo?.mid).toBe(HALO);
  expectAgreement(play);
  play.clock.advance(1800 * 1000);
  await play.run(2);
  await play.tap(point(1), 1);
  await play.tap('praticeIncomeView/领取', 0.5);
  play.server.faults.plan('area.homePractiseHandler.onEndPractise', 'cut');
  await play.tap('confirmwindow/确定', 1);
  await play.until(() => point(1).vo === undefined, 'it is home', 60);
  expect(player.items[COIN]).toBe(180);
  expect(playerData.bag.getAmount(COIN)).toBe(180);
  expectAgreement(play);
});

test('a guest pays, is robbed elsewhere, and robs', async () => {
  const { play, player, bob, point } = await start({ [COIN]: 1000 });
  bob.ask('area.homePractiseHandler.onManagerSet', { open: 1, limit: 2, rate: 10 });
  bob.player.friends = [player.id];
  await play.tap('practiceView/拜访', 1);
  await play.tap('rooms_view/好友', 1);
  await play.tap('rooms_view/前往', 1);
  await play.tap(point(1), 1);
  await play.tap('array_view/开始修炼', 1);
  await play.tap('praticeCostView/缴费修炼', 1);
  expect(point(1).vo).toMatchObject({ pid: player.id, helpuid: bob.player.id, mopen: 1 });
  expectAgreement(play);
  await play.tap('practiceView/回我的练功房', 1);

  bob.player.halo.n_lv = 15;
  const there = { uid: player.id, pos: 1 };
  bob.ask('area.homePractiseHandler.onStartOtherPractise', { ...there, mid: HALO, mcost: 0, mflag: 0 });
  await play.until(() => point(1).vo?.pid === bob.player.id, 'the guest is seen');
  await play.tap(point(1), 1);
  await play.tap('praticeIncomeView/抢夺', 0.5);
  expect(player.practiceAttack).toBeUndefined();
  play.clock.advance(PROTECTED * 1000);
  await play.run(1);
  await play.tap('praticeIncomeView/抢夺', 1);
  expect(player.practiceAttack).toBeDefined();
  expect(bob.ask('area.homePractiseHandler.onEndPractise', { mid: HALO }).errorCode).toBe(703);
  await play.until(() => player.practiceAttack === undefined, 'the fight is over', 200);
  await play.until(() => play.find('practiceView') !== undefined, 'the room is there again', 20);
  await play.run(1);
  expect(playerData.pratice.self.debuff).toBe(1);
  expectAgreement(play);
});

test('the room is decorated', async () => {
  const { play, player, view } = await start({ [STONE]: 500 });
  await play.tap('practiceView/装扮', 1);
  await play.tap('dress_view/翠玉台', 0.5);
  await play.tap('dress_view/解锁', 1);
  await play.tap('dress_view/展示', 1);
  await play.tap('dress_view/摆件', 0.5);
  await play.tap('dress_view/解锁', 1);
  await play.tap('dress_view/展示', 1);
  const [carried] = view().yard.decorations.children.slice(-1);
  await play.tap(carried!.find('buttons/image')!, 1);
  expect([player.practice.fixed[0], player.practice.decorations[51]?.pos]).toEqual([11, 1]);
  expectAgreement(play);
});
