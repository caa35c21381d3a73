/** A blow takes at least this share of all damage: several can come at the same moment. */
const LEAST = 0.004;

/**
 * What the server has settled for a challenge, dealt out over the blows of the fight that shows it: they add up to the
 * whole when its time is over.
 */
export class SettledDamage {
  dealt = 0;

  /** The server may tell of the whole only after the fight has begun. */
  constructor(
    private readonly whole: () => number,
    readonly seconds: number,
  ) {}

  get total(): number {
    return this.whole();
  }

  get left(): number {
    return this.total - this.dealt;
  }

  /** Of a blow after so many seconds. */
  blow(elapsed: number): number {
    const due = Math.round((this.total * Math.min(elapsed, this.seconds)) / this.seconds) - this.dealt;
    return this.#take(Math.max(due, Math.ceil(LEAST * this.total)));
  }

  lastBlow(): number {
    return this.#take(this.left);
  }

  #take(damage: number): number {
    const taken = Math.min(damage, this.left);
    this.dealt += taken;
    return taken;
  }
}
