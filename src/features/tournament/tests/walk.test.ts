/*
 * Plays two whole tournament evenings through the real screens against a test server, one for the
 * own server and one for all servers. Both begin at eleven in the morning on the right weekday,
 * then jump along the timetable by moving the clock, and let the game run a few seconds after each
 * jump so that it can react. Steps build on each other: supports, fights and champions checked
 * later come from what was tapped or passed before.
 */
import { expect, test } from 'vitest';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { game } from '#engine/game';
import { BracketBoard } from '#features/tournament/screen/bracket-board';
import { OccupationPVPCrossFinalStage } from '#features/tournament/screen/cross-final-stage';
import { OccupationPVPFinalStage } from '#features/tournament/screen/final-stage';
import { OccupationPVPView } from '#features/tournament/screen/tournament-view';
import { RECOMMENDED } from '#server/areas';
import { DAY, dayNumber, dayStart, weekDay } from '#startup/game-calendar';
import { AreaStatus } from '#startup/web-server/enums';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type Play, startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

const HOUR = 3600;
/**
 * Sunday has to be 7 here, as the search for the day below compares with weekDay and would not end
 * on a number that it never gives.
 */
const [SATURDAY, SUNDAY] = [6, 7];

const fight = () => game.scene.getComponentInChildren(ArenaFightView);
/**
 * Server time is in seconds and the clock advances in milliseconds. The time must lie ahead of the
 * present one.
 */
const passTo = (play: Play, time: number) => play.clock.advance(1000 * (time - play.server.now));

/** At eleven on such a day, when both tournaments are open; answers when the first round begins. */
async function startOn(day: number): Promise<{ play: Play; race: number }> {
  const play = await startPlay();
  // As where one of the eight servers that meet has yet to open.
  play.server.areas.find(({ serverId }) => serverId === RECOMMENDED - 1)!.status = AreaStatus.Wait;
  // Starts looking thirty days ahead and takes the first day that fits, so at most 36 days pass.
  let found = dayNumber(play.server.now) + 30;
  while (weekDay(dayStart(found)) !== day) found++;
  passTo(play, dayStart(found) + 11 * HOUR);
  play.unlock(Functions.TOURNAMENT);
  play.unlock(Functions.COPIES);
  play.unlock(Functions.CROSS_TOURNAMENT);
  // The functions are unlocked before the reload, so that the game starts with them open and can
  // bring up its news.
  await play.reload();
  await play.run(3);
  // The first round begins at 19:00, eight hours after the moment at which the test starts.
  return { play, race: dayStart(found) + 19 * HOUR };
}

test('an evening of the own server: signing up, rounds, a support, and champions', async () => {
  const { play, race } = await startOn(SATURDAY);
  expect(play.text('news')).toContain('报名开始');
  await play.tap('news/去报名', 1);
  await play.tap('tournament_view/报名', 1);
  expect([playerData.occupationPVPData.pvpPreInfo!.isJoin, play.find('tournament_view/已报名')]).toEqual([
    ...[1, expect.anything()],
  ]);

  // Stops just short of the start and lets the game run across it, so the page has to change by
  // itself; the later jumps to 449, 509 and 1799 do the same.
  passTo(play, race - 5);
  await play.run(8);
  expect(play.text('tournament_view')).toContain('第1轮');

  passTo(play, race + 449);
  await play.run(5);
  await play.tap('tournament_view/决赛', 1);
  const stage = () => game.scene.getComponentInChildren(OccupationPVPFinalStage)!;
  expect(play.text('tournament_view')).toContain('八强赛');
  await play.tap(stage().nodePlayerA.btn_support, 1);
  await play.tap(stage().nodePlayerB.btn_support, 1);
  const supports = [stage().nodePlayerA, stage().nodePlayerB].map(({ btn_support }) => btn_support.checked);
  // The second support changes nothing: the option stays 1, and only the first player's button is
  // checked.
  expect([playerData.occupationPVPData.pvpFinalsWatchInfo!.option, supports]).toEqual([1, [true, false]]);

  // The first fight begins, and shows as soon as nothing lies over the page.
  game.scene.getComponentInChildren(OccupationPVPView)!.onclickRewards();
  await play.run(0.5);
  passTo(play, race + 509);
  await play.run(5);
  // The fight has begun, but the rewards window still lies on top and holds it back until it is
  // closed.
  expect(fight()).toBeNull();
  viewManage.getTopView()!.close();
  // A fight can be left only once jumpCb is set, so the test waits for it and not just for the
  // view.
  await play.until(() => !!fight()?.jumpCb, 'the fight shows', 10);
  fight()!.jumpCb!();
  await play.run(2);
  expect(fight()).toBeNull();
  // Who comes back to the page is not shown the same fight again.
  await play.tap('tournament_view/赛程', 1);
  // Five seconds leave the fight enough time to come up again if it were going to.
  await play.tap('tournament_view/决赛', 5);
  expect(fight()).toBeNull();

  passTo(play, race + 1799);
  await play.run(5);
  // Not every final comes to a third session, which then shows by itself.
  await play.until(() => !fight() || !!fight()?.jumpCb, 'it can be left', 10);
  fight()?.jumpCb?.();
  await play.run(1);
  await play.tap('tournament_view/赛程', 1);
  const board = game.scene.getComponentInChildren(BracketBoard)!;
  const champion = playerData.occupationPVPData.getOccupationChampion(1)!;
  // A bracket of eight has 8 + 4 + 2 + 1 = 15 seats, and all are filled once the finals are over.
  // The last seat, 14, is the champion's.
  expect(board.seats.map(({ head }) => head.node.active)).toEqual(Array(15).fill(true));
  expect(board.seats[14]!.head.txtName2.text).toBe(champion.name);
  // Four matches, then two, then one: number 6 is the last match.
  await play.tap(board.matches[6]!.check, 1);
  expect(play.text('occupationPVPReport')).toContain(champion.name);
  await play.tap('occupationPVPReport/close', 0.5);
  await play.tap('tournament_view/冠军', 1);
  expect(play.text('tournament_view')).toContain(champion.name);
  expect(play.player.mails!.map(({ cfg_id }) => cfg_id)).toContain(300_001);
  await play.tap('tournament_view/back', 0.5);
  await play.run(5);
  expect(play.find('news'), 'he has been there').toBeUndefined();
  // Other features may have news, too.
  while (play.views().length > 1) {
    // Closes one view at a time and waits in between, as closing one may let the next come up; it
    // ends when a single view is left.
    viewManage.getTopView()!.close();
    await play.run(5);
  }
  await play.tap('homeView/activityList/更多', 1);
  await play.tap('homeView/职业赛', 1);
  expect(play.views()).toContain('tournament_view');
  await play.tap('tournament_view/back', 0.5);
  await play.tap('homeView/副本', 3);
  await play.tap('dungeon_view/竞技', 2);
  expect(play.text('dungeon_view')).toContain(`冠军：${champion.name}`);
});

test('an evening of all servers: three guesses, and supports in the finals', async () => {
  const { play, race } = await startOn(SUNDAY);
  await play.tap('news/去竞猜', 2);
  // The map is held through all three guesses, so each of them has to add to this very map.
  const { crossIsSupported } = playerData.occupationPVPData;
  for (const [i, page] of ['竞猜', '最强服务器', '垫底服务器'].entries()) {
    await play.tap(`cross_tournament_view/${page}`, 0.5);
    await play.tap('cross_tournament_view/支持', 0.5);
    await play.tap('confirmwindow/确定', 0.5);
    expect([...crossIsSupported.keys()]).toHaveLength(i + 1);
  }
  // The last page is still open and its guess is made, so another tap only brings up a tip, and no
  // dot is left.
  await play.tap('cross_tournament_view/支持', 0.5);
  expect(play.text('tipsNode')).toContain('已支持');
  expect(playerData.occupationPVPData.hasCrossRedPoint()).toBe(false);

  passTo(play, race + 100);
  await play.run(2);
  expect(play.text('cross_tournament_view')).toContain('竞猜已截止');
  await play.tap('cross_tournament_view/小组赛', 1);
  // Seven servers take part for eight places, since one was set to wait at the start; hence the
  // first match has one side only. It shows no score, yet its line is lit because the winner goes
  // on.
  const board = game.scene.getComponentInChildren(BracketBoard)!;
  // The strongest has had nobody to fight.
  expect(board.matches.slice(0, 4).map(({ score }) => score.active)).toEqual([false, true, true, true]);
  expect(board.lines[0]!.lit).toBe(true);

  // The screen shows at once, and the page that was tapped stays when more is known.
  await play.tap('cross_tournament_view/back', 0.5);
  // Set by hand, so that there is a dot to look at: it must appear at the tournament of all
  // servers and not at the local one.
  playerData.occupationPVPData.redPoint4Check = true;
  expect([Functions.TOURNAMENT, Functions.CROSS_TOURNAMENT].map(hasDot)).toEqual([false, true]);
  // The answer takes two seconds. After half a second the second page must show already, and the
  // tap then waits four seconds, so that the late answer arrives while the tapped page is open.
  play.server.faults.plan('cross.crossOccupationHandler.getCrossOccPvPInfo', { delay: 2000 });
  sysData.sysFuncOpen.goHome(Functions.CROSS_TOURNAMENT);
  await play.run(0.5);
  const pages = () =>
    game.scene.getComponentInChildren(OccupationPVPView)!.panels.map(({ node }) => node.active);
  expect(pages()).toEqual([false, true, false, false, false]);
  await play.tap('cross_tournament_view/赛程', 4);
  expect(pages()).toEqual([false, false, false, true, false]);

  passTo(play, race + 299);
  await play.run(5);
  await play.tap('cross_tournament_view/决赛', 1);
  const stage = () => game.scene.getComponentInChildren(OccupationPVPCrossFinalStage)!;
  await play.tap(stage().nodePlayerB.btn_support, 1);
  // The finals are held in a variable because their list of rounds is emptied below for a moment
  // and put back afterwards; the fight that follows needs it again.
  const finals = playerData.occupationPVPData.crossFinalsInfo!;
  expect(finals.roundAssistInfo!.option).toBe(2);
  // Until the server has told who fights in a round, nobody has a bye.
  const { roundList } = finals;
  finals.roundList = [];
  stage().updateInfo();
  expect([stage().nodePlayerA.node.active, stage().comState.state]).toEqual([true, 0]);
  finals.roundList = roundList;
  await play.until(() => !!fight()?.jumpCb, 'the fight shows', 60);

  // In the game as the next guesses begin, a week later.
  passTo(play, race + 7 * DAY - 9 * HOUR - 15);
  // It is now five seconds before ten, nine hours ahead of the next race, and the old guesses
  // still count. The next ten seconds cross the hour, and the dot comes back for the new ones.
  await play.run(10);
  expect(playerData.occupationPVPData.crossIsSupported.size).toBe(3);
  await play.run(10);
  expect(playerData.occupationPVPData.hasCrossRedPoint()).toBe(true);

  passTo(play, race + 7 * DAY - 8 * HOUR);
  await play.reload();
  await play.run(3);
  sysData.sysFuncOpen.goHome(Functions.CROSS_TOURNAMENT);
  await play.run(2);
  await play.tap('cross_tournament_view/决赛', 1);
  // At eleven on the next Sunday the page still shows the players of the last finals. The new ones
  // are announced for 19:05, which is 300 seconds after the first round.
  expect(stage().players.active).toBe(true);
  expect(play.text('cross_tournament_view')).toMatch(/上届决赛已结束\s本届决赛将于.*19:05开始/);
});
