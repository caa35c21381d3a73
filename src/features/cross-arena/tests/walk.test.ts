/*
 * Plays the cross-arena through its screens: grading, ranked fights, the break between two seasons
 * and the shop. openSeason sets the clock and the player's record and taps the way in; watch waits
 * for a fight that has begun and answers its outcome. Where a test changes the record later on, it
 * reloads and taps the entry again, so that the screen is built from the new values. The outcome
 * of a fight is not fixed, so the expectations are worked out from what watch answers.
 */
import { expect, test } from 'vitest';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { game } from '#engine/game';
import { AreneViewSumUp } from '#features/arena/screen/result-view';
import type { CrossArenaView } from '#features/cross-arena/screen/cross-arena-view';
import { CrossArenaMatchView } from '#features/cross-arena/screen/match-view';
import { CrossArenaRankItem } from '#features/cross-arena/screen/rank-item';
import { DAY, weekNumber, weekStart } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const TICKET = 1019;
const MEDAL = 1018;

const tickets = () => playerData.bag.getAmount(TICKET);
const screen = () => game.scene.getComponentInChildren(ArenaFightView);
const now = (play: Play) => play.server.now;

/** At home, where another event may have invited him. */
async function tapEntry(play: Play): Promise<void> {
  await play.run(1);
  // A view that has opened by itself would lie over the home view.
  viewManage.closeAllView();
  await play.run(0.5);
  // The entry may be folded away behind 更多, which is then opened first.
  if (!play.find('homeView/竞技场')) await play.tap('rightNode/更多', 0.5);
  await play.tap('homeView/竞技场', 1);
}

/** Some hours after the beginning of the second season that the player could see. */
async function openSeason(isGraded: boolean, later = 20_000): Promise<Play> {
  const play = await startPlay();
  const monday = weekStart(weekNumber(now(play)) + 2);
  // The calendar counts in seconds, the clock is advanced in milliseconds.
  play.clock.advance((monday + later - now(play)) * 1000);
  play.unlock(Functions.CROSS_ARENA);
  await play.reload();
  // Five fights are the whole grading, so the ranked list comes up at once. Set before the taps
  // below, which open the screen.
  if (isGraded) Object.assign(play.player.crossArena, { fights: 5, grade: 1, points: 1000 });
  await tapEntry(play);
  await play.tap('arena_view/跨服段位赛', 1);
  return play;
}

/** Lets the fight that has begun come to its end; answers who has won. */
async function watch(play: Play): Promise<boolean> {
  // That jumpCb is set is the sign that the fight is on the screen.
  await play.until(() => !!screen()?.jumpCb, 'the fight shows');
  await play.until(() => play.views().includes('jjcViewSumUp'), 'the result shows', 130);
  await play.run(0.5);
  return game.scene.getComponentInChildren(AreneViewSumUp)!.win.active;
}

test('grading fights lead to a grade, and cost no tickets', async () => {
  const play = await openSeason(false);
  expect([play.text('crossArenaView'), tickets()]).toEqual([expect.stringContaining('第1场 / 共5场'), 5]);
  let wins = 0;
  for (let i = 0; i < 5; i++) {
    await play.tap('crossArenaView/挑战', 1);
    if (await watch(play)) wins++;
    await play.tap('jjcViewSumUp/确定', 1);
    // A reward can lie over the arena after the result, and has to go before the next tap on 挑战.
    if (play.views().includes('rewardView')) await play.tap('rewardView/确定', 0.5);
  }
  const { fights, grade } = play.player.crossArena;
  // The grade is one above the number of wins: none give grade 1, all five give grade 6. The
  // tickets are still the 5 from the beginning.
  expect([fights, play.player.crossArena.wins, grade, tickets()]).toEqual([5, wins, wins + 1, 5]);
  expect(play.text('crossArenaView')).toContain('跨服排位赛');
  expectAgreement(play);
});

const list = () => game.scene.getComponentInChildren(CrossArenaMatchView)!;
const rows = () => list().rankSV.node.getComponentsInChildren(CrossArenaRankItem);

/** Scrolls to somebody who can be challenged. */
async function find(play: Play, isRobot: boolean): Promise<CrossArenaRankItem> {
  // The button is off in the player's own row and for those already challenged, so activeInScene
  // passes over both.
  const isWanted = ({ challengeBtn, data }: CrossArenaRankItem) =>
    !!challengeBtn?.activeInScene && !data!.showInfo.serverId === isRobot;
  list().rankSV.scrollToTop();
  await play.run(0.2);
  // Further rows come in as the list is dragged. After 40 drags the search gives up, and the
  // answer would then be undefined.
  for (let i = 0; !rows().some(isWanted) && i < 40; i++) await play.drag(list().rankSV, 0, 120);
  await play.run(1);
  return rows().find(isWanted)!;
}

test('players and robots of a grade are challenged for tickets, each once a day', async () => {
  const play = await openSeason(true);
  play.player.crossArena.grade = 1;
  await play.reload();
  await tapEntry(play);
  await play.tap('arena_view/跨服段位赛', 1);
  const points = () => play.player.crossArena.points;
  for (const isRobot of [true, false]) {
    const row = await find(play, isRobot);
    const before = [tickets(), points()];
    await play.tap(row.challengeBtn!, 0);
    // The other thumb: one fight at a time, and one ticket.
    void viewManage.getViewByName<CrossArenaView>('CrossArenaView')!.onclickChallenge();
    await play.run(1);
    const hasWon = await watch(play);
    // One ticket less in spite of two challenges, and more points exactly when the fight was won.
    expect([tickets(), points() > before[1]!]).toEqual([before[0]! - 1, hasWon]);
    // Sharing is offered after a fight with a player, not with a robot.
    expect(play.find('jjcViewSumUp/分享') !== undefined).toBe(!isRobot);
    await play.tap('jjcViewSumUp/确定', 1);
  }
  expectAgreement(play);

  // The server has heard of a victory, but its answer is lost.
  play.server.faults.plan('cross.crossArenaHandler.fightEnd', 'cut');
  const robot = await find(play, true);
  await play.tap(robot.challengeBtn!, 1);
  await play.until(() => !!screen()?.jumpCb, 'the fight shows');
  await play.run(8);
  screen()?.jumpCb?.();
  await play.run(5);
  // Of 5 tickets the two fights above and this one have used 3. The active button shows that the
  // ranked panel is back on the screen although the answer was cut off.
  expect([tickets(), list().challengeBtn.activeInScene]).toEqual([2, true]);
  expectAgreement(play);

  play.player.items[TICKET] = 0;
  await play.reload();
  await tapEntry(play);
  await play.tap('arena_view/跨服段位赛', 1);
  await play.tap('crossArenaView/挑战', 1);
  await play.tap('获取途径', 1);
  // The way to the shop must not have opened a second arena view.
  expect(play.views().filter(name => name === 'crossArenaView')).toHaveLength(1);
  expect(play.views().at(-1)).toBe('shop');
});

test('newcomers are promised no grade for the next season', async () => {
  const play = await openSeason(false, 6 * DAY);
  // He has no last rank, so the recess panel speaks of the grading fights and not of a grade that
  // he keeps.
  expect(play.text('crossArenaView')).toContain('新赛季从定级赛开始');
});

test('between two seasons players register, and begin the next one in their grade', async () => {
  const play = await openSeason(true, 5 * DAY);
  // Away from 1000, so that the reset at the end of the test can be seen.
  play.player.crossArena.points = 5000;
  await play.reload();
  // Five days and one more lead to the same point of the week as in the test above, in the break.
  play.clock.advance(DAY * 1000);
  await play.reload();
  await play.until(() => playerData.arenaData.getCrossArenaRed(), 'the new season calls');
  await tapEntry(play);
  await play.tap('arena_view/跨服段位赛', 1);
  expect(play.text('crossArenaView')).toContain('白银');
  await play.tap('crossArenaView/报名新赛季', 0.5);
  expect([playerData.arenaData.getCrossArenaRed(), play.find('crossArenaView/已报名')]).toEqual([
    ...[false, expect.anything()],
  ]);
  play.clock.advance(DAY * 1000);
  // Longer than the 5 seconds that the recess view waits before it has its parent load again, so
  // the new season comes up without a tap.
  await play.run(8);
  expect(play.text('crossArenaView')).toContain('跨服排位赛');
  // Having registered, he keeps the grade reached, while the points begin at 1000 again.
  expect(play.player.crossArena).toMatchObject({ grade: 2, points: 1000 });
  await play.tap('crossArenaView/荣誉商店', 0.5);
  await play.give(MEDAL, 5000);
  const hasFinalPresent = () => play.text('shop').includes('至尊大礼');
  // These goods wait for others to be bought once. The purchase for 300 makes them appear, and of
  // 5000 medals 4700 are left.
  expect(hasFinalPresent()).toBe(false);
  await play.tap('shop/300', 0.5);
  await play.tap('common_AddShop/300', 1);
  await play.tap('rewardView/确定', 0.5);
  expect([hasFinalPresent(), play.player.items[MEDAL]]).toEqual([true, 4700]);
  expectAgreement(play);
});
