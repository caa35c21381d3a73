/*
 * Plays through the arena on the client's own screens, with a test server behind them: fights and
 * what they cost, records and sharing, the guide, the paging of the ladder, the change of week and
 * the lottery. `openArena` brings a player with tickets to the ladder, and `fight` takes him
 * through one whole duel. Where both sides know a value, the checks compare the screen with the
 * server's player. Time is moved by the clock of the bench.
 */
import { expect, test } from 'vitest';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { game } from '#engine/game';
import { ArenaTreasureView } from '#features/arena/lottery/treasure-view';
import { ArenaNode } from '#features/arena/screen/arena-view';
import { ArenaViewXzdsItem } from '#features/arena/screen/opponents';
import { guideMask } from '#features/guide/guide-mask';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { DAY, weekNumber, weekStart } from '#startup/game-calendar';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { GUIDES_OFF } from '#ui/home/info/weak-guides';

const TICKET = 1004;
const COIN = 1017;
const ARENA_GUIDE = 2;

const tickets = () => playerData.bag.getAmount(TICKET);
/**
 * Finds nothing while no duel is on, which is how `fight` notices both the beginning and the end.
 */
const screen = () => game.scene.getComponentInChildren(ArenaFightView);
const ladder = () => game.scene.getComponentInChildren(ArenaNode)!;

/** On the second day of the server, with some tickets. */
async function openArena(count = 5): Promise<Play> {
  const play = await startPlay();
  // `DAY` counts seconds, the clock takes milliseconds.
  play.clock.advance(DAY * 1000);
  play.unlock(Functions.ARENA);
  play.player.items[TICKET] = count;
  // The tickets were written into the server's player; the client learns of them through this
  // reload.
  await play.reload();
  await play.tap('homeView/竞技场', 1);
  return play;
}

/** Challenges the weakest of those offered, and watches to the end. */
async function fight(play: Play): Promise<void> {
  await play.tap('arena_view/挑战', 1);
  await play.tap('jjcViewxzds/挑战', 1);
  await play.until(() => !!screen()?.jumpCb, 'the fight shows');
  // What a tap on a head shows would open unseen under the fight.
  const before = play.views();
  await play.tap(screen()!.hpBar2.commonHead.node, 0.5);
  expect(play.views()).toEqual(before);
  // If the field has gone already there is nothing left to skip, so that counts as ready instead
  // of waiting for the limit.
  const isSkippable = () => screen()?.jumpBt.interactable ?? true;
  await play.until(isSkippable, 'the player may leave', 40);
  screen()?.jumpCb?.();
  await play.until(() => !screen(), 'the field has gone');
  expect(play.views().at(-1), 'the ladder does not show in between').toBe('jjcViewSumUp');
  await play.run(0.5);
}

test('a victory brings points, a defeat costs some, and each fight a ticket', async () => {
  // One ticket is for the fight that runs normally, the other for the one whose answer gets lost.
  const play = await openArena(2);
  expect(ladder().thisItem.pointslabel.text).toBe('1000');
  await fight(play);
  // Either side may win the duel, so the checks below follow the report instead of expecting a
  // certain outcome.
  const [{ report }] = play.player.arena.fights as [(typeof play.player.arena.fights)[0]];
  expect(play.text('jjcViewSumUp')).toContain(report.isWin ? '胜利' : '失败');
  // The ticket is gone either way; 10 coins come only with a victory.
  expect([tickets(), playerData.bag.getAmount(COIN)]).toEqual([1, report.isWin ? 10 : 0]);
  await play.tap('jjcViewSumUp/确定', 1);
  // `scoreAdd` is negative after a defeat, so the same sum serves both outcomes.
  expect(ladder().thisItem.pointslabel.text).toBe(String(1000 + report.scoreAdd!));
  expectAgreement(play);

  // The answer is lost: the fight has been settled all the same, so nothing asks for another one.
  play.server.faults.plan('area.arenaHandler.arenaFight', 'cut');
  await play.tap('arena_view/挑战', 1);
  await play.tap('jjcViewxzds/挑战', 5);
  expect([tickets(), play.player.arena.fights.length, screen()]).toEqual([0, 2, null]);
  // A lost answer is no refusal, so `challenge` closes the list instead of loading a new one.
  expect(play.views()).not.toContain('jjcViewxzds');
  // Starts from the 1000 points of a new entry and adds the changes of both fights, the lost one
  // included.
  const points = play.player.arena.fights.reduce((sum, { report }) => sum + report.scoreAdd!, 1000);
  expect(ladder().thisItem.pointslabel.text).toBe(String(points));
  await play.tap('arena_view/挑战', 1);
  await play.tap('jjcViewxzds/挑战', 0.5);
  expect([play.text('tipsNode'), play.player.arena.fights.length]).toEqual([
    expect.stringContaining('挑战券不足'),
    2,
  ]);
  expectAgreement(play);
  expect(play.text(play.views().at(-1)!)).toContain('开启宝箱');
  await play.tap('获取途径', 1);
  expect(play.views()).toEqual(['homeView']);
});

test('who was attacked sees it, replays the fight and shares it', async () => {
  const play = await openArena();
  const bob = new Friend(play, 'bob');
  play.server.players.list.at(-1)!.info.level = 30;
  bob.player.items[TICKET] = 1;
  bob.ask('area.arenaHandler.arenaToplist', { startPos: 1, endPos: 2 });
  // Written by hand, so that Bob meets this very player; position 0 below has to match the id in
  // this list.
  bob.player.arena.offered = [play.player.id];
  bob.ask('area.arenaHandler.arenaFight', { enemyPos: 0, enemyId: play.player.id });
  await play.run(0.5);
  expect(playerData.arenaData.getArenaRed()).toBe(true);
  await play.tap('arena_view/战斗记录', 1);
  expect(play.text('jjcViewdzjl')).toContain('被挑战');
  await play.tap('jjcViewdzjl/回放', 1);
  await play.until(() => !!screen()?.jumpCb, 'the fight shows');
  screen()!.jumpCb!();
  await play.run(0.5);
  await play.tap('jjcViewdzjl/分享', 1);
  await play.tap('chatView/发送', 1);
  // Bob's side is asked, not the sender's screen, so the message must really have gone through the
  // server.
  expect(bob.heard('onChat').at(-1)?.content).toContain('"battleType":3');
});

test('who sees the arena for the first time is led to a fight, once', async () => {
  const play = await openArena();
  await play.tap('arena_view/back', 0.5);
  // The mark that turns guides off and the stored progress both go, so that the next visit counts
  // as the first.
  play.memory.delete(GUIDES_OFF);
  playerData.guideData[ARENA_GUIDE] = 0;
  await play.tap('homeView/竞技场', 1);
  expect(guideMask()!.node.activeInScene).toBe(true);
  await play.tap('arena_view/挑战', 1);
  expect(guideMask()!.node.activeInScene).toBe(true);
  // This finds the first row, the same one whose button `init` has handed to the guide.
  await play.tap(game.scene.getComponentInChildren(ArenaViewXzdsItem)!.fightBtn, 1);
  // The mask may be hidden or gone altogether; the fallback to false accepts both.
  expect([playerData.guideData[ARENA_GUIDE], guideMask()?.node.activeInScene ?? false]).toEqual([1, false]);
});

test('the ladder goes on as far as the fiftieth place, one page after the other', async () => {
  const play = await openArena();
  const { scrollView } = ladder();
  const toTheEnd = async () => {
    // Rows are added page by page, so the bottom moves away and has to be reached several times
    // over.
    for (let i = 0; i < 8; i++) {
      scrollView.scrollToTop();
      scrollView.scrollToBottom(0.1);
      await play.run(0.5);
    }
    return ladder().ranklist.map(({ rank }) => rank);
  };
  // 47 numbers starting at 4, thus the places 4 to 50; the first three are not part of `ranklist`.
  const all = Array.from({ length: 47 }, (_, i) => i + 4);
  expect(await toTheEnd()).toEqual(all);

  // After a fight it begins anew, while the player may still be on his way down.
  play.server.faults.plan('area.arenaHandler.arenaToplist', { delay: 300 }, 2);
  // Not awaited on purpose: scrolling starts while delayed answers are still under way, and yet no
  // place may be missing or appear twice.
  void ladder().init();
  expect(await toTheEnd()).toEqual(all);

  // Whoever reads it at midnight goes on where he was.
  const { offset } = scrollView;
  overallEventTarget.emit('updateDayAlarmClock');
  await play.run(0.5);
  // The offset was noted before the event, so a jump back to the top would show here as well as a
  // lost page.
  expect([ladder().ranklist.map(({ rank }) => rank), scrollView.offset]).toEqual([all, offset]);
});

test('the open ladder begins anew with the week', async () => {
  const play = await openArena(1);
  await fight(play);
  await play.tap('jjcViewSumUp/确定', 1);
  // Makes sure that the fight has moved the points; otherwise the 1000 after the change of week
  // would prove nothing.
  expect(ladder().thisItem.pointslabel.text).not.toBe('1000');
  // The distance from now to the start of the next week, in seconds, turned into milliseconds for
  // the clock.
  play.clock.advance((weekStart(weekNumber(play.server.now) + 1) - play.server.now) * 1000);
  await play.run(8);
  expect(ladder().thisItem.pointslabel.text).toBe('1000');
  play.clock.advance(7 * DAY * 1000);
  await play.run(3);
  expect(play.text('arena_view'), 'it has become that of several servers').toContain('跨服竞技场');
});

test('the weekly lottery goes on until all is won, also for who closes it during a draw', async () => {
  const play = await openArena();
  await play.give(COIN, 400);
  await play.tap('arena_view/竞技宝箱', 1);
  const view = () => game.scene.getComponentInChildren(ArenaTreasureView)!;
  const draw = () => play.tap('treasure/抽奖', 0.3);
  // Without a main prize the first tap on draw opens the choice instead of drawing, and confirming
  // with nothing picked is turned down.
  if (playerData.treasureGreatId === 0) {
    await draw();
    await play.tap('commonSelectProps/确定', 0.5);
    expect(play.text('tipsNode')).toContain('请选择一个大奖！');
    await play.tap('commonSelectProps/choice_cell');
    await play.tap('commonSelectProps/确定', 0.5);
  }
  await draw();
  // The prize is booked while the light is still moving, so it cannot be lost by closing the view.
  expect([playerData.treasureGets.length, view().isMoving]).toEqual([1, true]);
  await draw();
  expect(play.text('tipsNode')).toContain('正在抽奖中！');
  view().close();
  await play.until(() => play.views().includes('rewardView'), 'what was won shows at once');
  await play.run(0.5);
  await play.tap('rewardView/确定', 1);
  await play.tap('arena_view/竞技宝箱', 1);
  // Starts at 1 because one draw has been made above; seven more make eight.
  for (let i = 1; i < 8; i++) {
    await draw();
    await play.until(() => play.views().includes('rewardView'), 'the light has come to rest', 10);
    await play.run(0.5);
    await play.tap('rewardView/确定', 0.5);
  }
  await draw();
  expect([play.text('tipsNode'), playerData.treasureGets.length]).toEqual([
    expect.stringContaining('已全部获取！'),
    8,
  ]);
  // Eight draws have taken 320 of the 400 coins, 40 for a draw; the two that were turned down cost
  // nothing.
  expect(playerData.bag.getAmount(COIN)).toBe(80);
  expectAgreement(play);
});

test('the help names the numbers that count', () => {
  const { HelpTipsRef, arenaConfigRef } = tables;
  const help = HelpTipsRef.find(({ refId }) => refId === 501)!;
  // The number comes from the table, so a changed limit with an unchanged help text fails here.
  expect(help.text).toContain(`每天最多${arenaConfigRef.everydayNum}张`);
});
