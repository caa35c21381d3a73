import type { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';

/** Makes a run stand still, for any number of reasons at a time. It goes on when the last of them is gone. */
export class RunPause<Reason extends string> {
  readonly #reasons = new Set<Reason | 'connection'>();

  get isHeld(): boolean {
    return this.#reasons.size > 0;
  }

  hold(reason: Reason): void {
    this.#reasons.add(reason);
  }

  release(reason: Reason | 'connection'): void {
    this.#reasons.delete(reason);
  }

  /** While the connection is lost its notice covers the run. `returned` of the feature releases it. */
  followConnection(scene: Component): void {
    overallEventTarget.on('SysError', () => this.#reasons.add('connection'), scene);
  }
}
