import type { Easing } from '../clip-data';
import { guarded } from '../errors';
import { easings } from './easing';

/** Keeps sums of frame times from missing the end by their last digit. Seconds. */
const TOLERANCE = 1e-9;

/** What a step answers while it goes on. */
export const BUSY = -1;

/** The tween that a step belongs to. The step's own callbacks may end or pause it. */
export interface Run {
  ended: boolean;
  paused: boolean;
}

/** A part of a tween; the same object serves each round. */
export interface Step {
  begin(): void;
  /** Moves on by up to `dt` seconds: `BUSY`, or the time left over at its end. */
  advance(dt: number, run: Run): number;
}

/** What happens at each moment of a time, as a share from 0 to 1. */
export interface Course {
  begin?(): void;
  at(share: number): void;
}

export class Timed implements Step {
  #passed = 0;
  readonly #ease: (t: number) => number;

  constructor(
    readonly seconds: number,
    readonly courses: readonly Course[] = [],
    easing: Easing = 'linear',
  ) {
    this.#ease = easings[easing];
  }

  begin(): void {
    this.#passed = 0;
    for (const course of this.courses) course.begin?.();
  }

  advance(dt: number): number {
    this.#passed += dt;
    const left = this.#passed - this.seconds;
    const share = left < -TOLERANCE ? this.#ease(this.#passed / this.seconds) : 1;
    for (const course of this.courses) course.at(share);
    return left < -TOLERANCE ? BUSY : Math.max(0, left);
  }
}

export class Call implements Step {
  constructor(readonly callback: () => void) {}
  begin(): void {}
  advance(dt: number): number {
    guarded('tween', this.callback);
    return dt;
  }
}

export class Sequence implements Step {
  #index = 0;
  constructor(readonly steps: readonly Step[]) {}

  begin(): void {
    this.#index = 0;
    this.steps[0]?.begin();
  }

  advance(dt: number, run: Run): number {
    let left = dt;
    for (let step = this.steps[this.#index]; step; step = this.steps[this.#index]) {
      left = step.advance(left, run);
      if (left === BUSY) return BUSY;
      this.#index++;
      this.steps[this.#index]?.begin();
      if (run.ended || run.paused) return BUSY;
    }
    return left;
  }
}

export class Parallel implements Step {
  #busy: readonly Step[] = [];
  constructor(readonly branches: readonly Step[]) {}

  begin(): void {
    this.#busy = this.branches;
    for (const branch of this.branches) branch.begin();
  }

  advance(dt: number, run: Run): number {
    let shortest = dt;
    this.#busy = this.#busy.filter(branch => {
      if (run.ended) return true;
      const left = branch.advance(dt, run);
      if (left !== BUSY) shortest = Math.min(shortest, left);
      return left === BUSY;
    });
    return this.#busy.length > 0 ? BUSY : shortest;
  }
}

export class Repeat implements Step {
  #left = 0;
  constructor(
    readonly step: Step,
    readonly times: number,
  ) {}

  begin(): void {
    this.#left = this.times;
    this.step.begin();
  }

  advance(dt: number, run: Run): number {
    let left = dt;
    while (this.#left > 0) {
      const before = left;
      left = this.step.advance(left, run);
      if (left === BUSY) return BUSY;
      this.#left--;
      if (this.#left > 0) this.step.begin();
      // A round without length would go on for ever within one frame.
      if (left === before && this.#left === Number.POSITIVE_INFINITY) return BUSY;
    }
    return left;
  }
}

type Fields = Record<string, unknown>;
type Numbers = Record<string, number>;

/** Carries a number of a target from where it is to a goal. */
class NumberCourse implements Course {
  #from = 0;
  #to = 0;

  constructor(
    readonly target: Fields,
    readonly name: string,
    readonly goal: number,
    readonly relative: boolean,
  ) {}

  begin(): void {
    this.#from = this.target[this.name] as number;
    this.#to = this.relative ? this.#from + this.goal : this.goal;
  }

  at(share: number): void {
    this.target[this.name] = share === 1 ? this.#to : this.#from + (this.#to - this.#from) * share;
  }
}

/** The same for members of a record such as a position; the other members stay free. */
class RecordCourse implements Course {
  #members: readonly string[] = [];
  #from: number[] = [];
  #to: number[] = [];

  constructor(
    readonly target: Fields,
    readonly name: string,
    /** One number stands for all members. */
    readonly goal: Readonly<Numbers> | number,
    readonly relative: boolean,
  ) {}

  begin(): void {
    const { goal } = this;
    const now = this.target[this.name] as Numbers;
    this.#members = Object.keys(typeof goal === 'number' ? now : goal);
    this.#from = this.#members.map(member => now[member]!);
    this.#to = this.#members.map((member, i) => {
      const to = typeof goal === 'number' ? goal : goal[member]!;
      return this.relative ? this.#from[i]! + to : to;
    });
  }

  at(share: number): void {
    const now = this.target[this.name] as Numbers;
    for (let i = 0; i < this.#members.length; i++) {
      const from = this.#from[i]!;
      const to = this.#to[i]!;
      now[this.#members[i]!] = share === 1 ? to : from + (to - from) * share;
    }
    this.target[this.name] = now;
  }
}

export function coursesTo(target: object, goals: object, relative: boolean): Course[] {
  const fields = target as Fields;
  return Object.entries(goals as Record<string, number | Numbers>).map(([name, goal]) =>
    typeof goal === 'number' && typeof fields[name] === 'number'
      ? new NumberCourse(fields, name, goal, relative)
      : new RecordCourse(fields, name, goal, relative),
  );
}
