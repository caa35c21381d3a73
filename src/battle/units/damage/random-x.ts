/** The dice of a fight. The steps are whole numbers below 2^53, so that every engine draws the same. */
export class RandomX {
  constructor(public seed = 0) {}

  setSeed(seed: number): void {
    this.seed = seed;
  }

  /** A whole number from `lo` to `hi`, both included. */
  seedRandom(lo: number, hi: number): number {
    this.seed = (9301 * this.seed + 49297) % 233280;
    return Math.floor(lo + (this.seed / 233280) * (hi - lo + 1));
  }
}
