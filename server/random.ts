import { WHOLE } from '#state/utils/number-texts';

/** Repeatable numbers from a seed; only the stand-in server's luck hangs on them. */
export class Random {
  #state: number;

  constructor(seed: number) {
    this.#state = seed >>> 0;
  }

  /** From 0 up to, but not, 1. */
  next(): number {
    this.#state = (this.#state + 0x6d2b79f5) >>> 0;
    let mixed = this.#state;
    mixed = Math.imul(mixed ^ (mixed >>> 15), mixed | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }

  /** A whole number from 0 to `count` − 1. */
  below(count: number): number {
    return Math.floor(this.next() * count);
  }

  pick<T>(list: readonly [T, ...T[]]): T;
  pick<T>(list: readonly T[]): T | undefined;
  pick<T>(list: readonly T[]): T | undefined {
    return list[this.below(list.length)];
  }

  /** Each member as often as its weight says. */
  weighted<T>(list: readonly T[], weightOf: (member: T) => number): T | undefined {
    let left = this.next() * list.reduce((sum, member) => sum + weightOf(member), 0);
    return list.find(member => {
      left -= weightOf(member);
      return left < 0;
    });
  }

  /** Chances are in units of 100,000. */
  hits(chance: number): boolean {
    return this.next() * WHOLE < chance;
  }
}

/** Luck of its own for what names and numbers stand for: it is always the same, and takes none of the players'. */
export function luckOf(...of: readonly (string | number)[]): Random {
  let seed = 0;
  for (const char of of.join()) seed = Math.imul(seed ^ char.charCodeAt(0), 0x0100_0193) + 1;
  return new Random(seed);
}
