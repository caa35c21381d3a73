import { AudioClip } from '#engine/asset';
import { SAMPLE_RATE } from '#host/services';
import { LONGEST_VOICE } from '#state/chat-voice';

// Recordings are packed by the game itself, so that each host plays what any other has recorded. Of each sample half a
// byte is kept: how far it lies from the last one, in steps that grow with the loudness (ADPCM).

const LOUDEST = 32767;
const FINEST = 2;
const COARSEST = 8192;
/** By what a step grows, after a sample that lay so many steps away. */
const GROWTH = [0.91, 0.91, 0.91, 0.91, 1.21, 1.46, 1.77, 2.14] as const;
/** Of the half byte: the other bits count the steps. */
const DOWN = 8;

const within = (least: number, value: number, most: number) => Math.min(most, Math.max(least, value));

/** Follows the sound in the same way when it is packed and when it is unpacked. */
class Follower {
  #sample = 0;
  #step = FINEST;

  /** The half byte that comes nearest to the next sample. */
  codeOf(sample: number): number {
    const away = sample - this.#sample;
    const steps = Math.min(GROWTH.length - 1, Math.floor(Math.abs(away) / this.#step));
    return away < 0 ? steps | DOWN : steps;
  }

  follow(code: number): number {
    const steps = code & (DOWN - 1);
    const away = (steps + 0.5) * this.#step;
    this.#sample = within(-LOUDEST, this.#sample + (code & DOWN ? -away : away), LOUDEST);
    this.#step = within(FINEST, this.#step * GROWTH[steps]!, COARSEST);
    return this.#sample;
  }
}

/** What goes beyond the longest message is left out. */
export function pack(samples: Int16Array): Uint8Array {
  const follower = new Follower();
  const packed = new Uint8Array(Math.min(samples.length, LONGEST_VOICE * SAMPLE_RATE) >> 1);
  const next = (sample: number) => {
    const code = follower.codeOf(sample);
    follower.follow(code);
    return code;
  };
  for (let i = 0; i < packed.length; i++) {
    packed[i] = next(samples[2 * i]!) | (next(samples[2 * i + 1]!) << 4);
  }
  return packed;
}

export function unpack(packed: Uint8Array): Int16Array {
  const follower = new Follower();
  const samples = new Int16Array(2 * packed.length);
  for (const [i, byte] of packed.entries()) {
    samples[2 * i] = follower.follow(byte & 15);
    samples[2 * i + 1] = follower.follow(byte >> 4);
  }
  return samples;
}

/** To be played, as a WAV file. */
export function clipOf(packed: Uint8Array): AudioClip {
  const samples = unpack(packed);
  const size = samples.byteLength;
  const [riff, wave, format, data] = [0x46464952, 0x45564157, 0x20746d66, 0x61746164];
  /** One channel of plain samples, with 2 bytes of 8 bits for each. */
  const kind = [16, 0x10001, SAMPLE_RATE, 2 * SAMPLE_RATE, 0x100002];
  const head = new Uint32Array([riff, 36 + size, wave, format, ...kind, data, size]);
  const file = new Uint8Array(head.byteLength + size);
  file.set(new Uint8Array(head.buffer));
  file.set(new Uint8Array(samples.buffer), head.byteLength);
  return new AudioClip('voice', file, samples.length / SAMPLE_RATE);
}
