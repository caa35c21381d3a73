import { application } from '#engine/application';
import { SteadyFrames } from '#engine/steady-frames';

/** Screens have no exact rhythm: a frame that comes a little early counts. Seconds. */
const EARLY = 0.004;

/** Runs the game and draws it at the pace of the screen, which stands still while nobody sees it. */
export function runFrames(draw: (seconds: number) => void): void {
  const frames = new SteadyFrames();
  let last = Date.now();
  let undrawn = 0;
  const frame = () => {
    requestAnimationFrame(frame);
    const now = Date.now();
    const seconds = (now - last) / 1000;
    if (seconds >= 0 && seconds < 1 / application.frameRate - EARLY) return;
    last = now;
    undrawn += Math.max(0, seconds);
    // What has come since the game's last frame has not been put in its place yet.
    if (!frames.pass(seconds)) return;
    draw(undrawn);
    undrawn = 0;
  };
  frame();
}
