import { pauseTweens, resumeTweens } from '#engine/motion/tween';
import type { FightDriver } from './fight-driver';

/** Makes the fight stand still, for any number of reasons at a time. It goes on when the last of them is gone. */
export class FightPause {
  readonly #reasons = new Set<string>();
  /** The next steps of the fight, which wait as well. */
  #nextSteps: (() => void)[] = [];
  #wasPaused = false;

  constructor(
    readonly driver: FightDriver,
    readonly goesOn: () => void = () => {},
  ) {}

  get isHeld(): boolean {
    return this.#reasons.size > 0;
  }

  isFor(reason: string): boolean {
    return this.#reasons.has(reason);
  }

  /** At once, or when the fight goes on. */
  whenFree(step: () => void): void {
    if (this.isHeld) this.#nextSteps.push(step);
    else step();
  }

  /** Until the next scene, also when a hold ends before that. */
  pauseField(): void {
    this.#wasPaused = true;
    this.driver.ff._pause = true;
  }

  get #moving(): object[] {
    const { ff, node, swapMask } = this.driver;
    return [node, swapMask, ...(ff.main ? [ff.main.node] : [])];
  }

  hold(reason: string): void {
    const { ff } = this.driver;
    const { isHeld } = this;
    this.#reasons.add(reason);
    if (isHeld) return;
    this.#wasPaused = ff.pause;
    ff.setAniPause(true);
    ff._pause = true;
    for (const target of this.#moving) pauseTweens(target);
  }

  release(reason: string): void {
    if (!this.#reasons.delete(reason) || this.isHeld) return;
    const { ff } = this.driver;
    ff.setAniPause(false);
    ff._pause = this.#wasPaused;
    for (const target of this.#moving) resumeTweens(target);
    for (const step of this.#nextSteps.splice(0)) step();
    this.goesOn();
  }
}
