import { application } from '#engine/application';
import type { AudioClip } from '#engine/asset';
import type { SoundOutput, Voice } from '#engine/sound';
import { inTime } from './sound-files';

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

  const load = (source: string | Uint8Array): Promise<AudioBuffer> => {
    // Played once, and then no more.
    if (typeof source !== 'string') return started().decodeAudioData(source.slice().buffer);
    const known = buffers.get(source);
    if (known) return known;
    const loading = fetchSound(addressOf(source), started());
    buffers.set(source, loading);
    loading.catch(() => buffers.delete(source));
    return loading;
  };

  return {
    play(clip, volume, loop, ended) {
      const voice = new SoundVoice(started(), clip, volume, loop, ended);
      void inTime(
        clip,
        loop,
        () => load(clip.source),
        () => voice.isOver,
      ).then(buffer => {
        if (buffer) voice.begin(buffer);
        else voice.end();
      });
      return voice;
    },
  };
}

class SoundVoice implements Voice {
  readonly #loudness: GainNode;
  #buffer: AudioBuffer | null = null;
  #player: AudioBufferSourceNode | null = null;
  #isPaused = false;
  isOver = false;
  /** Seconds of the clip that were played before the last pause, and when it went on. */
  #played = 0;
  #since = 0;

  constructor(
    readonly context: AudioContext,
    readonly clip: AudioClip,
    volume: number,
    readonly loop: boolean,
    readonly ended: () => void,
  ) {
    this.#loudness = new GainNode(context, { gain: volume });
    this.#loudness.connect(context.destination);
  }

  /** The sound has been loaded. */
  begin(buffer: AudioBuffer): void {
    this.#buffer = buffer;
    this.#run();
  }

  end = (): void => {
    if (this.isOver) return;
    this.isOver = true;
    this.#loudness.disconnect();
    this.ended();
  };

  setVolume(volume: number): void {
    this.#loudness.gain.value = volume;
  }

  pause(): void {
    this.#isPaused = true;
    this.#halt();
  }

  resume(): void {
    if (!this.#isPaused) return;
    this.#isPaused = false;
    this.#run();
  }

  stop(): void {
    this.isOver = true;
    this.#halt();
    this.#loudness.disconnect();
  }

  #run(): void {
    if (!this.#buffer || this.#isPaused || this.isOver) return;
    const { start, length } = this.clip;
    const player = new AudioBufferSourceNode(this.context, {
      buffer: this.#buffer,
      loop: this.loop,
      loopStart: start,
      loopEnd: start + length,
    });
    player.connect(this.#loudness);
    player.onended = this.end;
    player.start(0, start + (this.#played % length));
    this.#player = player;
    this.#since = this.context.currentTime;
  }

  #halt(): void {
    if (!this.#player) return;
    this.#player.onended = null;
    this.#player.stop();
    this.#player = null;
    this.#played += this.context.currentTime - this.#since;
  }
}

async function fetchSound(address: string, context: AudioContext): Promise<AudioBuffer> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address}: ${answer.status}`);
  return context.decodeAudioData(await answer.arrayBuffer());
}
