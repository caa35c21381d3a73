import { expect, test } from 'vitest';
import { type GamePage, startSite } from './page';

const { openGame } = startSite();

/**
 * What a new player taps, the first that shows: where the guide points, else what lies before him. Some things he waits
 * to be told of, in the scene that is named.
 */
const offered: [path: string, scene?: string][] = [
  ['new_player_dialog/继续'],
  ['guideMask/shou'],
  ['guideMask/node_hit'],
  ['confirmwindow/继续'],
  ['rewardView/确定'],
  ['equipPop/装备', 'first drop'],
  ['tittleView/close'],
  ['level_up_view/close'],
  ['activitySignin/领取'],
  ['activitySignin/back'],
  ['strikeNode', 'first strike'],
];

/** Worth a picture, by what shows then. */
const scenes: [name: string, path: string][] = [
  ['dialogue', 'new_player_dialog/继续'],
  ['way out', '点“出战”，去赶跑怪物！'],
  ['first strike', '点这里出招，打开宝箱！'],
  ['first drop', '获得新装备'],
  ['boss', '哥布林王'],
  ['victory', '第2关 晨曦大陆 1-2'],
];

async function nextTap(game: GamePage, kept: ReadonlySet<string>): Promise<string | undefined> {
  for (const [path, scene] of offered) {
    if ((!scene || kept.has(scene)) && (await game.shows(path))) return path;
  }
  return undefined;
}

async function keepNewScenes(game: GamePage, kept: Set<string>): Promise<void> {
  for (const [name, path] of scenes) {
    if (kept.has(name) || !(await game.shows(path))) continue;
    kept.add(name);
    await game.keepScreenshot(`first-minutes-${name.replace(' ', '-')}`);
  }
}

test('a new player comes from the page to his first victory over a boss, by taps alone', async () => {
  // Graphics are software here: a small screen leaves time for the game.
  const game = await openGame({ width: 375, height: 667 });
  await game.tap('我已阅读并同意');
  await game.tap('进入游戏');
  await game.placeOf('homeView');
  await game.watchFrames();
  const kept = new Set<string>();
  while (!kept.has('victory')) {
    const next = await nextTap(game, kept);
    await game.page.waitForTimeout(200);
    await keepNewScenes(game, kept);
    // Something may have come over it meanwhile, such as the guide.
    if (next && next === (await nextTap(game, kept))) await game.tapIfShown(next);
  }
  expect([...kept]).toEqual(scenes.map(([name]) => name));
  const { rate, work } = await game.frames();
  console.log(`the first minutes: ${rate.toFixed(0)} frames a second, ${work.toFixed(1)} ms of work in each`);
  expect(work).toBeLessThan(16);
});
