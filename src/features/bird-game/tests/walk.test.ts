/*
 * Plays the bird game through its real pages against a test server: flying, claiming, buying
 * plays, ranking, pausing and entering from the park. `startAt` prepares a player and opens the
 * page, and `fly` steers the bird until a score is reached. The tests then compare what the screen
 * shows with the server's record, also after answers that were cut off.
 */
import { expect, test } from 'vitest';
import { application } from '#engine/application';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import { Bird } from '#features/bird-game/bird';
import { BirdGameScene } from '#features/bird-game/bird-game-scene';
import type { BirdRecord } from '#features/bird-game/rows';
import { MinigameRankItem } from '#features/minigames/minigame-page';
import { expectStandstill } from '#features/minigames/tests/lost-connection';
import {
  expectRecord,
  OPTION,
  recordOf,
  startAt as startInPanel,
} from '#features/prize-draws/tests/day-page';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { type Play, startPlay } from '#tests/play/bench';
import { ageArea } from '#tests/play/unlock';
import { viewManage } from '#ui/views/view-manage';

const BIRD = 2_900_001;
const GOLD = 1006;
const PAGE = 'minigameBirdSelect';
const SCENE = 'bird_game_scene';

async function startAt(gold: number): Promise<Play> {
  const play = await startPlay();
  play.player.info.level = 20;
  ageArea(play.player, 28);
  play.player.items[GOLD] = gold;
  // Level, age and gold were changed directly on `play.player`, so the reload comes after them.
  await play.reload();
  await play.run(0.5);
  openAlone(BIRD);
  await play.until(() => !!play.find(PAGE), 'the page opens');
  await play.run(0.5);
  return play;
}

/** Taps whenever the bird sinks below the middle of the next gap. */
async function fly(play: Play, until: number): Promise<void> {
  const scene = play.find(SCENE)!.getComponent(BirdGameScene)!;
  const bird = scene.node.getComponentInChildren(Bird)!;
  scene.stage.emit('touch-start', {} as never);
  // Gives up after 4000 frames, about 67 seconds, without failing; a caller that needs the score
  // has to check it.
  for (let frame = 0; frame < 4000 && Number(scene.label_curScore.text) < until; frame++) {
    // A pair counts until it is 80 units behind: half a pipe and the bird's radius make 46 + 30 =
    // 76, so the bird keeps to a gap until it is clear of it.
    const ahead = scene.pipes
      .filter(({ node }) => node.active && node.x > bird.node.x - 80)
      .toSorted((a, b) => a.node.x - b.node.x)[0];
    // Heights of 540 and 590 put the middle at 25, where an item would hang.
    const middle = ahead ? (ahead._bottomHeight - ahead._topHeight) / 2 : 0;
    // One flap lifts the bird by about 560² / (2 * 1700) = 92 units, so from 40 below it swings to
    // some 50 above the middle.
    if (bird.node.y < middle - 40) scene.stage.emit('touch-start', {} as never);
    await play.run(1 / 60);
  }
}

test('a flight is paid with a play, and its score with rewards', async () => {
  const play = await startAt(100);
  const record = () => recordOf<BirdRecord>(play, BIRD);
  expect(play.text(PAGE)).toMatch(/剩余次数：<color=#FFF3CF>3/);

  // The answer is lost after the play was taken: the same flight begins without another one.
  play.server.faults.plan(OPTION, 'cut');
  await play.tap(`${PAGE}/起飞`, 1);
  await play.until(() => playerData.minigameBirdData.playNum === 2, 'the new login tells of the play', 60);
  await play.run(5);
  // The cut answer opened no flight, though the play is gone.
  expect(play.find(SCENE)).toBeFalsy();
  await play.tap(`${PAGE}/起飞`, 1);
  // Still 2 plays and one flight: the second tap took up the flight that was already paid for.
  expect(record()).toMatchObject({ playNum: 2, todayIntoNum: 1 });

  await fly(play, 8);
  expect(Number(play.find(SCENE)!.getComponent(BirdGameScene)!.label_curScore.text)).toBeGreaterThanOrEqual(
    8,
  );
  // No more taps are sent, so the bird comes down by itself.
  await play.until(() => play.views().includes('card_over_view'), 'it falls', 30);
  expect(play.text('card_over_view')).toContain('挑战成功');
  await play.run(0.5);
  // This tap comes too early and must be ignored; the same button works a second later.
  await play.tap('card_over_view/确定', 1);
  expect(play.views(), 'the finger may still fly').toContain('card_over_view');
  await play.tap('card_over_view/确定', 0.5);
  const [[level, best]] = Object.entries(record().levelScore) as [[string, number]];
  expect(best).toBeGreaterThanOrEqual(8);
  // After a single flight the total equals the best score of its level.
  expect(record()).toMatchObject({ flight: null, totalScore: best });
  expectRecord(play, BIRD);

  await play.wait(playerData.minigameBirdData.requestGetReward(Number(level), 0));
  await play.run(0.5);
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  expect(record().rewards).toEqual({ [level]: [0] });
  // The same reward cannot be claimed twice.
  expect(await play.wait(playerData.minigameBirdData.requestGetReward(Number(level), 0))).toBeUndefined();

  await play.tap(`${PAGE}/任务`, 0.5);
  await play.run(0.5);
  await play.tap('minigameBirdTask/领取', 0.5);
  await play.run(0.5);
  await play.tap('rewardView/确定', 0.5);
  expect(record().taskReward).toEqual([101]);
  expectRecord(play, BIRD);
});

test('plays are sold when none is left, and scores have to be flown', async () => {
  const play = await startInPanel('飞鸟历险', { [GOLD]: 30 }, { day: 28 });
  const { minigameBirdData: bird } = playerData;
  const record = recordOf<BirdRecord>(play, BIRD);
  // No flight has begun, so there is none to end.
  expect(await play.wait(bird.end(1, 5))).toBeUndefined();
  await play.wait(bird.start(2));
  // At 6 points a pipe, the most that `mostScore` counts, 500 points would take 84 pipes, far more
  // than fit in this moment.
  expect(await play.wait(bird.end(2, 500))).toBeUndefined();
  // The open flight is on level 2, so an end for level 1 is refused.
  expect(await play.wait(bird.end(1, 1))).toBeUndefined();
  // The refused ends left the flight open, so an honest one still counts.
  expect(await play.wait(bird.end(2, 1))).toBeTruthy();
  // With the flight above, these two use up the 3 plays.
  for (let i = 0; i < 2; i++) {
    await play.wait(bird.start(1));
    await play.wait(bird.end(1, 0));
  }
  expect(record.playNum).toBe(0);
  await play.run(0.5);
  await play.tap(`${PAGE}/起飞`, 0.5);
  await play.run(0.5);
  await play.tap('confirmwindow/购买', 0.5);
  expect(record.playNum).toBe(1);
  // One play costs 20 of the 30.
  expect(playerData.bag.getAmount(GOLD)).toBe(10);
  expectRecord(play, BIRD);

  play.server.faults.plan('area.areaHandler.activityRankGet', 'cut');
  // Runs no time after the tap, so the wait below covers the lost answer and the new login.
  await play.tap(`${PAGE}/排行`, 0);
  const places = () => play.find('minigameRank')?.getComponentsInChildren(MinigameRankItem) ?? [];
  await play.until(() => places().length > 0, 'the ranking comes with the next login');
  expect(play.text('minigameRank')).toMatch(/倒计时：\d\d天/);
  await play.tap('minigameRank/排行奖励', 0.5);
  expect(play.text('minigameRank')).toContain('4-10');
});

test('a bird waits for the connection, and for a player who looks at something else', async () => {
  const play = await startAt(0);
  await play.tap(`${PAGE}/起飞`, 1);
  await fly(play, 1);
  const scene = play.find(SCENE)!.getComponent(BirdGameScene)!;
  // A flight has to be under way first, or there would be no fall to stop.
  await expectStandstill(play, () => scene.bird.node.y);
  // A lost connection halts the bird without opening the pause panel, unlike a window on top.
  expect(scene.node_pause.active).toBe(false);

  openHelpWindow(HELP_VIEW_ID.minigaem_card);
  await play.until(() => scene.node_pause.active, 'the pause opens under the window', 1);
  viewManage.getTopView()!.close();
  await play.run(0.5);
  await play.tap(`${SCENE}/继续`, 0);
  // Checked right after the tap: going on has to release every hold, or the bird would stay still.
  expect(scene.holds.isHeld).toBe(false);
  application.emit('hide');
  // No frame runs in between, so hiding the application has to pause at once.
  expect(scene.node_pause.active).toBe(true);
  // Ending from the pause closes the flight like a fall does, with the result view.
  await play.tap(`${SCENE}/结束`, 1);
  await play.until(() => play.views().includes('card_over_view'), 'what was reached counts');
});

test('the park leads to a game that is always there', async () => {
  const play = await startAt(0);
  play.player.info.level = 25;
  await play.reload();
  await play.run(0.5);
  sysData.sysFuncOpen.goHome(Functions.HOME_PARK);
  await play.until(() => !!play.find('park_view/飞鸟历险'), 'the park is built');
  await play.run(0.5);
  await play.tap('park_view/飞鸟历险', 1);
  expect(play.text(PAGE)).toContain('总积分：0');
});
