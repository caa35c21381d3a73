import { reportError } from '#engine/errors';
import type { SoundOutput } from '#engine/sound';
import type { SoundFile, Stage } from './stage';

/** Plays through the host, which wants a file for each sound; `pathOf` finds it, perhaps only after a download. */
export function miniGameSounds(
  stage: Pick<Stage, 'sound'>,
  pathOf: (source: string) => Promise<string>,
): SoundOutput {
  return {
    play(clip, volume, loop, ended) {
      let file: SoundFile | undefined;
      let loudness = volume;
      let isPaused = false;
      let isOver = false;
      const stop = () => {
        isOver = true;
        file?.destroy();
      };
      const end = () => {
        if (isOver) return;
        stop();
        ended();
      };
      pathOf(clip.source)
        .then(path => {
          if (isOver) return;
          file = stage.sound(path, loop, end);
          file.volume = loudness;
          if (!isPaused) file.play();
        })
        .catch(error => {
          reportError(error, `sound ${clip.source}`);
          end();
        });
      return {
        setVolume(next) {
          loudness = next;
          if (file && !isOver) file.volume = next;
        },
        pause() {
          isPaused = true;
          if (!isOver) file?.pause();
        },
        resume() {
          isPaused = false;
          if (!isOver) file?.play();
        },
        stop,
      };
    },
  };
}
