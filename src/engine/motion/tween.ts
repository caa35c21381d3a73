import type { Easing } from '../clip-data';
import { Component } from '../component';
import { guarded } from '../errors';
import { Node } from '../node';
import type { Vec2, Vec3 } from '../vec3';
import { BUSY, Call, coursesTo, Parallel, Repeat, type Run, Sequence, type Step, Timed } from './steps';

/** Numbers and records of numbers of a target; one number may stand for all members of a record. */
export type Goals<T> = {
  [K in keyof T as T[K] extends number | Vec2 ? K : never]?: T[K] extends number
    ? number
    : Partial<T[K]> | number;
};

/**
 * Changes to one target over time, built first and then started. Time is real seconds. It goes on while a node is
 * inactive or out of the tree, and ends with the node.
 */
export class Tween<T extends object> {
  #steps: Step[] = [];

  constructor(readonly target: T) {}

  to(seconds: number, goals: Goals<T>, easing?: Easing): this {
    return this.#add(new Timed(seconds, coursesTo(this.target, goals, false), easing));
  }

  /** As `to`, with goals counted from where the target is when the step begins. */
  by(seconds: number, goals: Goals<T>, easing?: Easing): this {
    return this.#add(new Timed(seconds, coursesTo(this.target, goals, true), easing));
  }

  /** Calls back in each frame with the share of the time that has passed, 0 to 1. */
  during(seconds: number, callback: (share: number) => void, easing?: Easing): this {
    const at = (share: number) => guarded('tween', callback, share);
    return this.#add(new Timed(seconds, [{ at }], easing));
  }

  delay(seconds: number): this {
    return this.#add(new Timed(seconds));
  }

  call(callback: () => void): this {
    return this.#add(new Call(callback));
  }

  set(values: Partial<T>): this {
    return this.call(() => Object.assign(this.target, values));
  }

  /** Steps of their own, to be repeated within the others. */
  sequence(build: (inner: Tween<T>) => Tween<T>): this {
    return this.#add(build(new Tween(this.target)).#whole());
  }

  /** All at once; over when the longest is. */
  parallel(...builds: ((inner: Tween<T>) => Tween<T>)[]): this {
    return this.#add(new Parallel(builds.map(build => build(new Tween(this.target)).#whole())));
  }

  /** All steps so far, this often in all. */
  repeat(times: number): this {
    this.#steps = [new Repeat(this.#whole(), times)];
    return this;
  }

  repeatForever(): this {
    return this.repeat(Number.POSITIVE_INFINITY);
  }

  start(): void {
    tweens.add(this.target, this.#whole());
  }

  #whole(): Step {
    return this.#steps.length === 1 ? this.#steps[0]! : new Sequence(this.#steps);
  }

  #add(step: Step): this {
    this.#steps.push(step);
    return this;
  }
}

export function tween<T extends object>(target: T): Tween<T> {
  return new Tween(target);
}

/** Not yet started: moves a node along the quadratic curve from start to end that bends toward a control point. */
export function curveTween(
  node: Node,
  seconds: number,
  start: Readonly<Vec3>,
  control: Readonly<Vec3>,
  end: Readonly<Vec3>,
  easing?: Easing,
): Tween<Node> {
  const move = (share: number) => {
    const a = (1 - share) ** 2;
    const b = 2 * (1 - share) * share;
    const c = share ** 2;
    const on = (axis: keyof Vec3) => a * start[axis] + b * control[axis] + c * end[axis];
    node.setPosition(on('x'), on('y'), on('z'));
  };
  return tween(node).during(seconds, move, easing);
}

/** Ends all tweens of a target where they are. */
export function stopTweens(target: object): void {
  tweens.stop(target);
}

export function pauseTweens(target: object): void {
  tweens.pause(target, true);
}

export function resumeTweens(target: object): void {
  tweens.pause(target, false);
}

interface Running extends Run {
  target: object;
  /** Ends the tween with it. */
  owner: Node | Component | null;
  step: Step;
  begun: boolean;
}

class Tweens {
  #running: Running[] = [];
  /** How many there were when the frame began; those that came since have had no time yet. */
  #due = 0;

  get size(): number {
    return this.#running.filter(({ ended }) => !ended).length;
  }

  add(target: object, step: Step): void {
    const owner = target instanceof Node || target instanceof Component ? target : null;
    this.#running.push({ target, owner, step, begun: false, paused: false, ended: false });
  }

  stop(target: object): void {
    for (const running of this.#running) if (running.target === target) running.ended = true;
  }

  pause(target: object, paused: boolean): void {
    for (const running of this.#running) if (running.target === target) running.paused = paused;
  }

  clear(): void {
    for (const running of this.#running) running.ended = true;
    this.#running = [];
    this.#due = 0;
  }

  beginFrame(): void {
    this.#due = this.#running.length;
  }

  step(dt: number): void {
    const all = this.#running;
    let ended = 0;
    for (let i = 0; i < this.#due; i++) {
      const running = all[i]!;
      if (running.owner && !running.owner.valid) running.ended = true;
      if (!running.ended && !running.paused) guarded('tween', advance, running, dt);
      if (running.ended) ended++;
    }
    if (ended > 0 && all === this.#running) this.#running = all.filter(running => !running.ended);
  }
}

function advance(running: Running, dt: number): void {
  if (!running.begun) {
    running.begun = true;
    running.step.begin();
  }
  if (running.step.advance(dt, running) !== BUSY) running.ended = true;
}

export const tweens = new Tweens();
