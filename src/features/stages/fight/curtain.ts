/*
 * Fades the mask of a fight driver in and out. What must change unseen runs between the two, and
 * the mask stays up until somebody calls `light`.
 */
import { stopTweens, tween } from '#engine/motion/tween';
import type { FightDriver } from './fight-driver';

const DARKENING = 0.3;

/** Darkens the field between two scenes. */
export class Curtain {
  /** `changeUnseen` brings what cannot change before the player's eyes. */
  constructor(
    readonly driver: FightDriver,
    readonly changeUnseen?: () => Promise<void>,
    readonly seconds = DARKENING,
  ) {}

  dark(inDarkness: () => void): void {
    const { swapMask } = this.driver;
    // A `light` still under way would otherwise switch the mask off at its end, in the middle of
    // the new darkness.
    stopTweens(swapMask);
    swapMask.active = true;
    tween(swapMask)
      .to(this.seconds, { opacity: 255 })
      .call(() => void this.#change(inDarkness))
      .start();
  }

  async #change(done: () => void): Promise<void> {
    await this.changeUnseen?.();
    // Loading may outlast the driver; then `done` never runs.
    if (this.driver.valid) done();
  }

  light(gone: () => void = () => {}): void {
    const { swapMask } = this.driver;
    stopTweens(swapMask);
    tween(swapMask)
      .to(this.seconds, { opacity: 0 })
      .call(() => {
        swapMask.active = false;
        gone();
      })
      .start();
  }
}
