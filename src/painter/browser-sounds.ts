import { application } from '#engine/application';
import { reportError } from '#engine/errors';
import type { SoundOutput } from '#engine/sound';

/** Plays sounds from memory, so that loops have no gap. Nothing sounds while the player is away. */
export function browserSounds(addressOf: (source: string) => string): SoundOutput {
  let context: AudioContext | undefined;
  const buffers = new Map<string, Promise<AudioBuffer>>();
  // Browsers keep a page silent until the player has touched it.
  let isAway = false;
  const wake = () => {
    if (!isAway && context?.state !== 'running') void context?.resume();
  };
  for (const event of ['pointerdown', 'pointerup', 'keydown']) document.addEventListener(event, wake);
  application.on('hide', () => {
    isAway = true;
    void context?.suspend();
  });
  application.on('show', () => {
    isAway = false;
    wake();
  });

  /** Only with the first sound: it takes the browser a tenth of a second, for which the first picture need not wait. */
  const started = (): AudioContext => {
    if (context) return context;
    context = new AudioContext();
    if (isAway) void context.suspend();
    return context;
  };

  const load = (source: string): Promise<AudioBuffer> => {
    const known = buffers.get(source);
    if (known) return known;
    const loading = fetchSound(addressOf(source), started());
    buffers.set(source, loading);
    loading.catch(() => buffers.delete(source));
    return loading;
  };

  return {
    play(clip, volume, loop, ended) {
      const context = started();
      const loudness = new GainNode(context, { gain: volume });
      loudness.connect(context.destination);
      let buffer: AudioBuffer | null = null;
      let player: AudioBufferSourceNode | null = null;
      let isPaused = false;
      let isOver = false;
      /** Seconds of the clip that were played before the last pause, and when it went on. */
      let played = 0;
      let since = 0;

      const end = () => {
        if (isOver) return;
        isOver = true;
        loudness.disconnect();
        ended();
      };
      const run = () => {
        if (!buffer || isPaused || isOver) return;
        const { start, length } = clip;
        player = new AudioBufferSourceNode(context, {
          buffer,
          loop,
          loopStart: start,
          loopEnd: start + length,
        });
        player.connect(loudness);
        player.onended = end;
        player.start(0, start + (played % length));
        since = context.currentTime;
      };
      const halt = () => {
        if (!player) return;
        player.onended = null;
        player.stop();
        player = null;
        played += context.currentTime - since;
      };

      load(clip.source).then(
        loaded => {
          buffer = loaded;
          run();
        },
        error => {
          reportError(error, `sound ${clip.source}`);
          end();
        },
      );
      return {
        setVolume(next) {
          loudness.gain.value = next;
        },
        pause() {
          isPaused = true;
          halt();
        },
        resume() {
          if (!isPaused) return;
          isPaused = false;
          run();
        },
        stop() {
          isOver = true;
          halt();
          loudness.disconnect();
        },
      };
    },
  };
}

async function fetchSound(address: string, context: AudioContext): Promise<AudioBuffer> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
  return context.decodeAudioData(await answer.arrayBuffer());
}
