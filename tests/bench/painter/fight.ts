import { WebGLRenderer } from 'pixi.js';
import { ffManage } from '#battle/field/ff-manage';
import { game } from '#engine/game';
import type { FightRecord } from '#messages/records/fight-record';
import { PaintedTree } from '#painter/painted-tree';

/** Milliseconds until all have met and the effects of their skills have been loaded. */
const WARMING = 5000;
const MEASURED = 10_000;

/** Milliseconds of a frame in the running game, whose own loop goes on. */
interface FrameTimes {
  drawing: number;
  game: number;
}

export async function fight(record: FightRecord): Promise<FrameTimes> {
  const field = await ffManage.load(record, 0);
  field.pause = false;
  return measureFrames();
}

/** What a feature sets up in its `tests/bench.ts`, given by its address. */
export async function scene(address: string): Promise<FrameTimes> {
  const { default: setUp }: { default: () => Promise<void> } = await import(/* @vite-ignore */ address);
  await setUp();
  return measureFrames();
}

async function measureFrames(): Promise<FrameTimes> {
  await pass(WARMING);
  const steps = timesOf(game, 'step');
  const updates = timesOf(PaintedTree.prototype, 'update');
  const renders = timesOf(WebGLRenderer.prototype, 'render');
  await pass(MEASURED);
  return { drawing: mean(updates) + mean(renders), game: mean(steps) };
}

const pass = (time: number) => new Promise(resolve => setTimeout(resolve, time));

const mean = (times: readonly number[]) => times.reduce((sum, time) => sum + time, 0) / times.length;

/** Of each call from now on. */
function timesOf<Name extends string>(
  owner: Record<Name, (...values: never[]) => unknown>,
  name: Name,
): number[] {
  const times: number[] = [];
  const call = owner[name];
  owner[name] = function (this: unknown, ...values) {
    const start = performance.now();
    const result = call.apply(this, values);
    times.push(performance.now() - start);
    return result;
  };
  return times;
}
