import { isOver, startSampleFight } from '#battle/testing/sample-fight';
import { game } from '#engine/game';

const FIGHTS = 150;
/** Fights in which the engine gets warm: by then every kind of buff and blow has come up. */
const WARMING = 50;
const FRAME = 1 / 60;

/** Seconds of fights, three heroes with pets on each side, that one second of one core runs through. */
export async function benchFights(): Promise<{ secondsPerSecond: number; frame: number }> {
  let fought = 0;
  let taken = 0;
  for (let seed = 1; seed <= FIGHTS; seed++) {
    const field = await startSampleFight(seed);
    const begun = performance.now();
    let frames = 0;
    while (!isOver(field)) {
      game.step(FRAME);
      frames++;
    }
    if (seed <= WARMING) continue;
    taken += (performance.now() - begun) / 1000;
    fought += frames * FRAME;
  }
  return { secondsPerSecond: Math.round(fought / taken), frame: FRAME };
}
