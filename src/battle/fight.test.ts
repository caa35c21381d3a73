import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { onEngineError } from '#engine/errors';
import { game } from '#engine/game';
import { SteadyFrames } from '#engine/steady-frames';
import { ffManage } from './field/ff-manage';
import { arrived, isOver, sampleFighter, startSampleFight } from './testing/sample-fight';
import { stateHash } from './testing/state-hash';
import { RandomX } from './units/damage/random-x';

const errors: unknown[] = [];

beforeEach(() => {
  errors.length = 0;
  onEngineError(error => errors.push(error));
  vi.spyOn(console, 'info').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation((...what) => errors.push(what));
});

afterEach(() => {
  vi.restoreAllMocks();
  expect(errors).toEqual([]);
});

/** The states after each second, to the end. */
async function run(seed: number, step = () => game.step(1 / 60)): Promise<number[]> {
  const field = await startSampleFight(seed);
  const states: number[] = [];
  for (let second = 1; !isOver(field); second++) {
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
  const uneven = await run(5, () => frames.pass(random.seedRandom(1, 16) / 1000));
  expect(uneven).toEqual(steady);
});

it('a replay ends with the winner of its record', async () => {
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
    const side = isOver(field) ? field.battleResult - 1 : field.getPrediction();
    expect(side).toBe(winSide);
    field.node.destroy();
  }
});
