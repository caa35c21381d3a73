/*
 * Plays whole fights in the engine, frame by frame, to see that the balance of the tables and the
 * timing of shots hold together. The runs through chapters let the automatic player fight wave
 * after wave, and differ in chapter, speed and halos. The test of shots instead steps its own
 * frames and plants a saw whose hits it can count.
 */
import { expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import { TFSaw } from '../fight/shots';
import { TFBulletType } from '../fight/skills';
import { TFBullet } from '../fight/tf-bullet';
import { TFBulletMgr } from '../fight/tf-bullet-mgr';
import { TFSprite } from '../fight/tf-sprite';
import { TFSpriteBase } from '../fight/tf-sprite-base';
import { TFDamageRecordItem } from '../views/tf-damage-record';
import { TFMainFightInfoCom } from '../views/tf-main-fight-info-com';
import { playWave, prepare } from './player';
import { type Player, startRun } from './scene';

/** What players have by then. */
const later: Player = {
  halo: {
    n_lv: 28,
    lh_1_lv: 8,
    lh_2_lv: 8,
    lh_3_lv: 8,
    enhanced_info: [303, 101].map(id => ({ id, iLv: 10 })),
  },
  lineup: [303, 101, 102, 103],
};
const last: Player = {
  halo: {
    n_lv: 60,
    lh_1_lv: 28,
    lh_2_lv: 28,
    lh_3_lv: 28,
    enhanced_info: [303, 101, 103].map(id => ({ id, iLv: 30 })),
  },
  lineup: [303, 101, 102, 103],
};

/**
 * Stops at the first wave that is lost, so a loss in the eighth of ten gives 7/10.
 */
async function wavesWon(chapter: number, speed: number, player: Player): Promise<string> {
  const fight = await startRun(chapter, player);
  fight.playTime = speed;
  const { maxWave } = fight.info;
  let won = 0;
  while (won < maxWave && (await playWave(fight)).isWon) won++;
  return `${won}/${maxWave}`;
}

test.each([
  ['a newcomer wins the first chapter', 1, 1, {}, '10/10'],
  ['at double speed', 1, 2, {}, '10/10'],
  ['and at triple speed', 1, 3, {}, '10/10'],
  ['trolls fall to who has raised his halos', 10, 3, later, '11/11'],
  ['and so does the last chapter', 30, 3, last, '15/15'],
] as const)('%s', { timeout: 120_000 }, async (_, chapter, speed, player, expected) => {
  // Chance plays a part, so two of three seeds have to reach the goal; the message lists all three
  // results.
  const results: string[] = [];
  for (const seed of [1, 2, 3]) results.push(await wavesWon(chapter, speed, { ...player, seed }));
  expect(results.filter(result => result === expected).length, results.join(' ')).toBeGreaterThanOrEqual(2);
});

test('shots keep pace with the speed of the fight, fly over all units, and end with their wave', async () => {
  const fight = await startRun(1);
  // Promises get their turn once after all the frames, not between them; where each frame has to
  // be followed by one, it is called with 1.
  const run = async (frames: number) => {
    for (let i = 0; i < frames; i++) game.step(1 / 60);
    await new Promise(resolve => setImmediate(resolve));
  };
  await run(2);
  prepare(fight);
  // Done after preparing, so that somebody is left in the tray, which the check of the damage
  // panel below needs.
  fight.board.refreshNewSprite();
  void fight.startWave();
  for (let i = 0; i < 200 && !fight.isFight; i++) await run(1);
  const fairy = fight.sprites[0]!.getComponent(TFSprite)!;
  const saw = TFBulletMgr.instance!.get(TFBulletType.Saw).getComponent(TFSaw)!;
  // The launch id 0 tells the hits of this saw from all others when they are counted. Without
  // speed and with a long timeout it stays in place through both measurements, and with no attack
  // it does not change the fight.
  saw.initBullet({ launchId: 0, info: fairy.getInfo()!, atk: 0 });
  Object.assign(saw, { speed: 0, timeout: 60 });
  saw.inArea.add(-1);
  fight.nodeField.addChild(saw.node);
  const hits = vi.spyOn(fight, 'onBulletHit');
  const left = vi.fn();
  // More than both measurements use up together, about 10 + 30, so the queue does not run dry.
  for (let i = 0; i < 100; i++) fairy.addLaunchPending(left);
  const counted: number[][] = [];
  for (const speed of [1, 3]) {
    fight.playTime = speed;
    for (const { mock } of [hits, left]) mock.calls.length = 0;
    await run(60);
    counted.push([hits.mock.calls.filter(([, from]) => from === 0).length, left.mock.calls.length]);
  }
  // Sixty frames are one second. Dividing by ten and rounding allows for a few frames more or
  // less: about 10 hits and launches at single speed, about 30 at triple.
  expect(counted.map(each => each.map(count => Math.round(count / 10)))).toEqual([
    [1, 1],
    [3, 3],
  ]);

  fight.sortFieldSiblingIndex();
  const shots = () => fight.nodeField.getComponentsInChildren(TFBullet).filter(each => each !== saw);
  const [lowest, highest] = [
    Math.min(...shots().map(({ node }) => node.priority)),
    Math.max(...fight.nodeField.getComponentsInChildren(TFSpriteBase).map(({ node }) => node.priority)),
  ];
  expect(lowest).toBeGreaterThan(highest);

  const { comDamage } = fight.getComponent(TFMainFightInfoCom)!;
  expect(comDamage.node.active, 'somebody waits in the tray').toBe(false);
  // The list of damage needs an entry before it is opened, so one hit is reported by hand.
  fight.onHit(1, fairy.getId(), fight.getMonsters()[0]!.getId(), false);
  fight.getComponent(TFMainFightInfoCom)!.onclickDamage();
  await run(5);
  expect(comDamage.node.getComponentsInChildren(TFDamageRecordItem)).not.toEqual([]);

  // Starting over must take the planted saw off the field as well, although its timeout has not
  // passed.
  fight.reChallenge();
  expect([shots(), saw.node.parent]).toEqual([[], null]);
});

test('the last chapter is too much for a newcomer', { timeout: 120_000 }, async () => {
  expect(await wavesWon(30, 3, {})).not.toBe('15/15');
});
