import type { AudioClip } from '#engine/asset';
import { reportError } from '#engine/errors';

/** Milliseconds after which the moment of a short sound is over. */
const LATE = 400;
/** Milliseconds until music that could not be loaded is asked for again. */
const AGAIN = 5000;

/**
 * What `load` brings for a sound. Nothing if that failed, or if a short sound comes too late; music is asked for until it
 * comes or `isOver`.
 */
export async function inTime<T>(
  clip: AudioClip,
  loop: boolean,
  load: () => Promise<T>,
  isOver: () => boolean,
): Promise<T | undefined> {
  const asked = Date.now();
  while (!isOver()) {
    try {
      const loaded = await load();
      // What somebody has said does not come from a file of the game, and can wait.
      const isLate = !loop && typeof clip.source === 'string' && Date.now() - asked > LATE;
      return isLate ? undefined : loaded;
    } catch (error) {
      reportError(error, `sound ${clip.name}`);
      if (!loop) return undefined;
    }
    await new Promise(resolve => setTimeout(resolve, AGAIN));
  }
  return undefined;
}
