/** Makes a run stand still, for any number of reasons at a time. It goes on when the last of them is gone. */
export class RunPause {
  readonly #reasons = new Set<PauseReason>();

  get isHeld(): boolean {
    return this.#reasons.size > 0;
  }

  hold(reason: PauseReason): void {
    this.#reasons.add(reason);
  }

  release(reason: PauseReason): void {
    this.#reasons.delete(reason);
  }
}

/** Nobody releases `outcome`: what has been decided stays so. */
export type PauseReason = 'start' | 'guide' | 'menu' | 'boss' | 'outcome';
