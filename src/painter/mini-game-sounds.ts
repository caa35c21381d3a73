import { application } from '#engine/application';
import type { SoundOutput } from '#engine/sound';
import { inTime } from './sound-files';
import type { SoundFile, Stage } from './stage';

/** Plays through the host, which wants a file for each sound; `pathOf` finds it, perhaps only after a download. */
export function miniGameSounds(
  stage: Pick<Stage, 'sound' | 'onSilenceEnd'>,
  pathOf: (source: string | Uint8Array) => Promise<string>,
): SoundOutput {
  const begun = new Set<() => void>();
  // Hosts silence a program that the player leaves, or that a call interrupts, and leave it so.
  const goOn = () => {
    for (const play of begun) play();
  };
  application.on('show', goOn);
  stage.onSilenceEnd(goOn);
  return {
    play(clip, volume, loop, ended) {
      let file: SoundFile | undefined;
      let loudness = volume;
      let isPaused = false;
      let isOver = false;
      const playOn = () => {
        if (!isPaused) file?.play();
      };
      const stop = () => {
        isOver = true;
        begun.delete(playOn);
        file?.destroy();
      };
      const end = () => {
        if (isOver) return;
        stop();
        ended();
      };
      const load = () => pathOf(clip.source);
      void inTime(clip, loop, load, () => isOver).then(path => {
        if (isOver) return;
        if (path === undefined) {
          end();
          return;
        }
        file = stage.sound(path, loop, end);
        file.volume = loudness;
        playOn();
        begun.add(playOn);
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
          if (!isOver) playOn();
        },
        stop,
      };
    },
  };
}
