/*
 * Plays fights without a screen by stepping the game frame by frame, and checks that a seed fixes
 * the course of a fight, that a replay ends as its record says, and that skills land on their
 * targets. Fields and units are loaded through `arrived`, which steps the game itself while it
 * waits. Errors from the engine and from the console gather in one shared list, which is emptied
 * before each test and has to be still empty after it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { onEngineError } from '#engine/errors';
import { game } from '#engine/game';
import { SteadyFrames } from '#engine/steady-frames';
import { sysData } from '#state/sys-data';
import { readTables } from '../../tools/tables/read-tables';
import { enemyCache } from './field/enemy-cache';
import { ffManage } from './field/ff-manage';
import { loadEffects } from './field/preload';
import { arrived, isOver, prepare, sampleFighter, startSampleFight } from './testing/sample-fight';
import { stateHash } from './testing/state-hash';
import { FSkillData, type SkillRow } from './units/casts/f-skill-data';
import { RandomX } from './units/damage/random-x';

const errors: unknown[] = [];

beforeEach(() => {
  errors.length = 0;
  onEngineError(error => errors.push(error));
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation((...what) => errors.push(what));
});

afterEach(() => {
  // Restored before the check, because a failing `expect` would otherwise leave the console
  // mocked.
  vi.restoreAllMocks();
  expect(errors).toEqual([]);
});

/** The states after each second, to the end. */
async function run(seed: number, step = () => game.step(1 / 60)): Promise<number[]> {
  const field = await startSampleFight(seed);
  const states: number[] = [];
  for (let second = 1; !isOver(field); second++) {
    // The tolerance absorbs rounding: steps of 1/60 that add up to a hair less than a whole second
    // must not cost an extra frame. The last state is taken when the fight ends, which may be
    // within a second.
    while (field.getRunTime() < second - 1e-6 && !isOver(field)) step();
    states.push(stateHash(field));
  }
  return states;
}

it('the same seed gives the same fight, also on a screen with uneven frames', async () => {
  const steady = await run(5);
  expect(steady.length).toBeGreaterThan(5);
  expect(await run(5)).toEqual(steady);
  expect(await run(6)).not.toEqual(steady);
  const frames = new SteadyFrames();
  const random = new RandomX(1);
  // Frames of about 1 to 16 ms, drawn from a generator of their own so that the field's random
  // numbers stay untouched.
  const uneven = await run(5, () => frames.pass(random.seedRandom(1, 16) / 1000));
  expect(uneven).toEqual(steady);
});

it('a replay ends with the winner of its record', async () => {
  // The same fighters play for both winners, so their strength alone cannot satisfy both rounds.
  for (const winSide of [0, 1]) {
    const record = {
      leftFights: [sampleFighter(1, 1)],
      // Three against one, or one with a hundredth of the health.
      rightFights: [sampleFighter(2, 2), sampleFighter(3, 3)],
      dtMill: 4_000_000_000,
      winSide,
    };
    const field = await arrived(ffManage.load(record, 1));
    expect([field.fType, field.pause, field.A[0]!.attr.PVPrectify]).toEqual([2, true, 3]);
    field.isWatched = false;
    field.pause = false;
    for (let frame = 0; !isOver(field) && frame < 120 * 60; frame++) game.step(1 / 60);
    // Results 1 and 2 become sides 0 and 1, as in `winSide`. A fight still undecided after 7200
    // frames, or 120 seconds, is judged by its prediction.
    const side = isOver(field) ? field.battleResult - 1 : field.getPrediction();
    expect(side).toBe(winSide);
    field.node.destroy();
  }
});

/** How often the skill hits a monster that stands so far before the hero. */
async function hitsOf(row: SkillRow, monsterId: number, distance: number): Promise<number> {
  const field = await arrived(ffManage.loadFF('fight/jjcFight'));
  field.isWatched = false;
  const career = Math.floor(row.Id / 1000);
  const hero = await arrived(ffManage.loadRole(field, sampleFighter(1, career)));
  const monster = sysData.sysMonster!.findMonsterById(monsterId)!;
  const [foe] = await arrived(enemyCache.createEnemy(monster, 30, 1));
  // Without an AI neither unit acts by itself, so the blows counted come from the one cast below.
  for (const unit of [hero, foe!]) unit.makeAI = () => null;
  const skill = new FSkillData(row, sysData.sysSkill!.findByIdSkilllV(row.Id, 1));
  hero.setSkills([skill]);
  await arrived(loadEffects(field, [hero]));
  foe!.node.x = distance;
  field.setAB(hero, [hero], [foe!]);
  game.scene.addChild(field.node);
  field.pause = false;
  // The mock counts blows and takes no health, so the foe cannot die before the last of them.
  const blows = vi.spyOn(foe!, 'dedHp').mockReturnValue(1);
  game.step(1 / 60);
  hero.useSkill(foe!, skill);
  for (let frame = 0; frame < 3 * 60; frame++) game.step(1 / 60);
  field.node.destroy();
  return blows.mock.calls.length;
}

const [SMALLEST, FLYING, LARGEST] = [1004, 1009, 2008];

it('each weapon and each skill of all careers hits whoever it is cast at, however small, large or near', async () => {
  prepare();
  game.loadScene('fight');
  const skills = (readTables().skillRef as SkillRow[]).filter(
    ({ roleId, harmRatio = [] }) => roleId && harmRatio.length > 0,
  );
  // Guards against a filter that finds too little: with no skills the loops below would pass
  // without testing anything.
  expect(new Set(skills.map(({ Id }) => Math.floor(Id / 1000)))).toEqual(new Set([1, 2, 3]));
  const missed: string[] = [];
  for (const row of skills) {
    for (const monster of [SMALLEST, FLYING, LARGEST]) {
      for (const distance of [0.3, row.attackScope]) {
        const hits = await hitsOf(row, monster, distance);
        // Three grenades, each of which reaches him.
        if (hits < (row.skillAction === 'skill_throw' ? 3 : 1))
          missed.push(`${row.name} ${monster} at ${distance}`);
      }
    }
  }
  expect(missed).toEqual([]);
});
