import type { AudioClip } from './asset';
import { Component } from './component';
import { game } from './game';
import { scheduler } from './scheduler';

/** One sounding clip. */
export interface Voice {
  /** 0 to 1. */
  setVolume(volume: number): void;
  pause(): void;
  resume(): void;
  stop(): void;
}

export interface SoundOutput {
  /** `ended` is called when a clip that does not loop is over, not when it is stopped. */
  play(clip: AudioClip, volume: number, loop: boolean, ended: () => void): Voice;
}

/** Lasts as long as the sound would. */
class SilentVoice implements Voice {
  #left: number;
  #since = 0;

  constructor(
    seconds: number,
    readonly ended: () => void,
  ) {
    this.#left = seconds;
    this.resume();
  }

  setVolume(): void {}

  pause(): void {
    if (!scheduler.has(this, this.ended)) return;
    scheduler.cancel(this, this.ended);
    this.#left -= game.time - this.#since;
  }

  resume(): void {
    if (this.#left === Number.POSITIVE_INFINITY || scheduler.has(this, this.ended)) return;
    this.#since = game.time;
    scheduler.add(this, this.ended, this.#left);
  }

  stop(): void {
    this.pause();
  }
}

/** For a program that nobody hears. */
export const silence: SoundOutput = {
  play: (clip, _volume, loop, ended) => new SilentVoice(loop ? Number.POSITIVE_INFINITY : clip.length, ended),
};

let output = silence;

export function setSoundOutput(next: SoundOutput): void {
  output = next;
}

/** Plays one clip, and any number of short ones beside it. All of them end with the node. */
export class AudioSource extends Component {
  private held: AudioClip | null = null;
  private loudness = 1;
  loop = false;
  #voice: Voice | null = null;
  #paused = false;
  #shots = new Set<Voice>();

  /** Another clip ends the one that plays. */
  get clip(): AudioClip | null {
    return this.held;
  }
  set clip(clip: AudioClip | null) {
    if (clip === this.held) return;
    this.#end();
    clip?.addRef();
    this.held?.decRef();
    this.held = clip;
  }

  /** 0 to 1. */
  get volume(): number {
    return this.loudness;
  }
  set volume(volume: number) {
    this.loudness = Math.min(1, Math.max(0, volume));
    this.#voice?.setVolume(this.loudness);
  }

  get playing(): boolean {
    return this.#voice !== null && !this.#paused;
  }

  /** Goes on after a pause; does nothing while it plays. */
  play(): void {
    if (!this.valid) return;
    if (this.#paused) {
      this.#paused = false;
      this.#voice?.resume();
      for (const shot of this.#shots) shot.resume();
    }
    if (this.#voice || !this.held) return;
    this.#voice = output.play(this.held, this.loudness, this.loop, () => {
      this.#voice = null;
    });
  }

  /** Halts the short sounds as well. */
  pause(): void {
    if (this.#paused) return;
    this.#paused = true;
    this.#voice?.pause();
    for (const shot of this.#shots) shot.pause();
  }

  stop(): void {
    this.#end();
    for (const shot of this.#shots) shot.stop();
    this.#shots.clear();
  }

  /** Beside what plays already; the volume is a factor on the source's own. */
  playOneShot(clip: AudioClip, volume = 1): void {
    if (!this.valid) return;
    const shot = output.play(clip, volume * this.loudness, false, () => this.#shots.delete(shot));
    this.#shots.add(shot);
  }

  override copied(): void {
    this.held?.addRef();
  }

  override dispose(): void {
    this.stop();
    this.clip = null;
  }

  #end(): void {
    this.#voice?.stop();
    this.#voice = null;
    this.#paused = false;
  }
}
