import { game } from './game';

/** Seconds. What goes by frames, such as fights, then goes the same way on every screen. */
export const STEADY_FRAME = 1 / 60;

/** A longer wait counts as this long, so that nothing has to be made up for after a pause. Seconds. */
const LONGEST_WAIT = 0.1;

/** Runs the game in frames of one length, however uneven those of the screen are. */
export class SteadyFrames {
  #left = 0;

  /** Seconds since the last call. The rest that makes no whole frame is kept. False when there was no whole frame. */
  pass(seconds: number): boolean {
    this.#left += Math.min(Math.max(seconds, 0), LONGEST_WAIT);
    const { frame } = game;
    while (this.#left >= STEADY_FRAME - 1e-9) {
      this.#left -= STEADY_FRAME;
      game.step(STEADY_FRAME);
    }
    return game.frame > frame;
  }
}
