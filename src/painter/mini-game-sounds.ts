import { application } from '#engine/application';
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
      // Hosts silence a program that the player leaves, and leave it so.
      const goOn = () => {
        if (!isPaused) file?.play();
      };
      const stop = () => {
        isOver = true;
        application.off('show', goOn);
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
          goOn();
          application.on('show', goOn);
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
          if (!isOver) goOn();
        },
        stop,
      };
    },
  };
}
