/*
 * Plays the mine through its real views against a test server and compares both sides after the
 * main steps. Each test readies its own game; most do it by `start`, whose helpers walk in and
 * out, dig and count. What a test changes in the server's player reaches the client by a later
 * reload or request, so the order of these steps matters.
 */
import { expect, test } from 'vitest';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { expectAgreement } from '#tests/play/agreement';
import { startPlay } from '#tests/play/bench';
import { nextDay } from '#tests/play/paying';
import { BombId, DrillId, HammerId } from '../items';
import { ParkMineView } from '../park-mine-view';
import { isTreasure, ToolType } from '../rules';

async function start() {
  const play = await startPlay();
  // The mine is entered by way of the park, so both have to be open before the reload.
  for (const id of [Functions.HOME_PARK, Functions.MINE]) play.unlock(id);
  await play.reload();
  // Looked up anew at each call, since leaving or reloading can put another view in place of the
  // old one.
  const view = () => play.find('mine_view')!.getComponent(ParkMineView)!;
  const enter = async () => {
    await play.tap('家园', 1);
    await play.tap('park_view/矿洞', 1);
    // The grid fills only after the view has opened; a tap before that would find no cells.
    await play.until(() => view().grid.items.length > 0, 'the mine is there');
  };
  const leave = async () => {
    await play.tap('mine_view/back', 0.5);
    await play.tap('park_view/back', 0.5);
  };
  /** The deepest one in sight that a pickaxe breaks. */
  const dig = async () => {
    const { items } = view().grid;
    // The first 42 cells are the seven rows of six that tools can be aimed at. Treasures are
    // passed over because they use up no pickaxe, and the loop below counts on pickaxes running
    // out.
    const cell = items.findLast(
      (item, i) => i < 42 && item.isLight && item.canClickMine() && !isTreasure(item.data.type),
    )!;
    await play.tap(cell, 1.2);
  };
  const count = (item: number) => playerData.bag.getAmount(item);
  return { play, enter, leave, view, dig, count };
}

test('down until the pickaxes are used up; time brings others, and tools help', async () => {
  const { play, enter, view, dig, count } = await start();
  await enter();
  expect(count(HammerId)).toBe(30);
  while (count(HammerId) > 0) await dig();
  expect(playerData.homeData!.getDepth()).toBeGreaterThan(6);
  expectAgreement(play);
  // No pickaxe is left for this blow; the view has to stay open all the same.
  await dig();
  expect(play.find('mine_view')).toBeDefined();
  await play.reload();

  // An hour at 600 seconds each makes the 6 pickaxes expected below.
  play.clock.advance(3600 * 1000);
  await play.run(2);
  Object.assign(play.player.items, { [DrillId]: 1, [BombId]: 1 });
  await play.reload();
  await enter();
  expect(count(HammerId)).toBe(6);
  const { items } = view().grid;
  const depth = playerData.homeData!.getDepth();
  // This is the label of the video, which brings one drill: 1 in the bag becomes 2. The tap on the
  // plain name further down chooses the tool instead.
  await play.tap('mine_view/钻头X1', 1);
  await play.tap('rewardView/close', 0.5);
  expect(count(DrillId)).toBe(2);
  await play.tap('mine_view/钻头', 0.3);
  // Index 20 lies in the third column of the fourth row, but a drill strikes its whole column
  // wherever it is aimed.
  await play.tap(items[20]!, 2);
  expect([count(DrillId), playerData.homeData!.getDepth() > depth]).toEqual([1, true]);
  await play.tap('mine_view/炸弹', 0.3);
  // An unlit cell shows that bombs need no light. From index 12 on, the two rows above that a bomb
  // reaches are still within the grid.
  await play.tap(items.find((item, i) => i > 11 && !item.isLight && item.canClickMine())!, 2);
  expect(count(BombId)).toBe(0);
  expectAgreement(play);

  // Light stays where it is, and pickaxes are made while the player looks.
  const { lit } = playerData.homeData!;
  await play.reload();
  await enter();
  expect(playerData.homeData!.lit).toEqual(lit);
  const before = count(HammerId);
  play.clock.advance(600 * 1000);
  await play.run(2);
  expect(count(HammerId)).toBe(before + 1);
  expectAgreement(play);
  // The text has the form of two numbers around a slash. They differ once a video has been seen,
  // and are equal again on the next day.
  const videos = () => view().tools.btn_tools[ToolType.drill]!.adsLb.text.split('/');
  expect(videos()[0]).not.toBe(videos()[1]);
  await nextDay(play);
  expect(videos()[0]).toBe(videos()[1]);
  await play.reload();
  await enter();
  // When they should be full again, the server is asked.
  play.clock.advance(30 * 600 * 1000);
  // Called by hand, so that the test needn't wait for the clock's own turn. By then 30 times 600
  // seconds have passed, enough to fill up from nothing.
  playerData.homeData!.timeSubscribe();
  await play.run(1);
  expect([count(HammerId), playerData.homeData!.getCdTime()]).toEqual([30, 0]);
  expectAgreement(play);
});

test('a blow whose answer is lost shuts nobody out; the card digs alone', async () => {
  const { play, enter, leave, dig, count } = await start();
  play.player.privileges = {
    [PRIVILEGE_CARD_ID.RES_CARD]: { buyTime: play.server.now, buyReward: play.server.now, buyCount: 1 },
  };
  await play.reload();
  await enter();
  await dig();
  // The server's answer to the next blow gets lost, so the two sides can differ until the client
  // has caught up.
  play.server.faults.plan('connector.homeResHandler.onClick', 'cut');
  await dig();
  await play.run(30);
  expectAgreement(play);
  // Recovery may have closed the view already, so there isn't always something to leave.
  if (play.find('mine_view')) await leave();
  await enter();
  const depth = playerData.homeData!.getDepth();
  const before = count(HammerId);
  await dig();
  // A pickaxe spent shows that blows get through again after the lost one.
  expect(count(HammerId)).toBeLessThan(before);
  await play.tap('mine_view/自动挖掘', 1);
  expect(playerData.homeData!.getDepth()).toBeGreaterThan(depth + 5);
  expectAgreement(play);
});

test('a card bought in the mine makes room for more pickaxes at once', async () => {
  const { play, enter } = await start();
  await enter();
  expect(play.text('mine_view')).toContain('30/30');
  await play.tap('mine_view/btn_card', 1);
  await play.tap('activityCardView/buyBtnBg', 2);
  expect(play.text('mine_view')).toContain('30/50');
  expectAgreement(play);
});

test('when the mine opens in the middle of the game, its first pickaxes are there', async () => {
  const play = await startPlay();
  play.unlock(Functions.MINE);
  const { info } = play.player;
  const { level } = info;
  info.level = 1;
  await play.reload();
  expect(playerData.bag.getAmount(HammerId)).toBe(0);
  // Raised on both sides, since the client judges by its own copy of the level what has opened.
  info.level = playerData.role._roleData.level = level;
  await play.wait(gameApi.loginRequestApi.requestOpened());
  // Nobody enters the mine here: the pickaxes have to arrive without its view.
  await play.until(() => playerData.bag.getAmount(HammerId) === 30, 'they have come', 60);
  expectAgreement(play);
});
