import type { FightDriver } from './fight-driver';

/** Counts the turns of a fight, such as waves and defeats: what belongs to an older one comes too late. */
export class Turns {
  __patchId = 0;

  constructor(readonly driver: FightDriver) {}

  next(): number {
    return ++this.__patchId;
  }

  isCurrent(turn: number): boolean {
    return this.driver.valid && turn === this.__patchId;
  }

  /** Does the step only if the fight has not taken another turn by then. */
  inTurn(step: () => void): () => void {
    const turn = this.__patchId;
    return () => {
      if (this.isCurrent(turn)) step();
    };
  }
}
