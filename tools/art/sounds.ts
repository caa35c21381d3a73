import { readFileSync } from 'node:fs';
import { Mp3Encoder } from '@breezystack/lamejs';
import { kept } from './kept';
import { addTone, level, pitchOf, renderTones, type Tone } from './synth';

/** Turns the lists in assets/sounds into files: WAV for short effects, MP3 for music, which it makes five times smaller. */

export interface Sound {
  file: Buffer;
  ending: '.wav' | '.mp3';
  /** Seconds. */
  length: number;
  /** Seconds of the file before it begins. */
  start?: number;
}

interface Effect {
  /** What it is for; for the reader. */
  heard: string;
  /** Of the loudest moment, 0 to 1. */
  peak?: number;
  tones: Tone[];
}

interface Voice {
  tone: Omit<Tone, 'length' | 'pitch' | 'notes'>;
  /** How long a tone rings, in lengths of its note. */
  ring?: number;
  /** What the voice plays in each part of the piece; it rests in those it lacks. */
  parts: Record<string, string>;
}

/**
 * The notes of a part are written one after the other: "C4" lasts one step, "C4*3" three, "C4+E4" sounds together,
 * "." is a rest and "|" stands between bars for the eye.
 */
interface Music {
  /** Steps a minute. */
  tempo: number;
  /** Steps of every part. */
  steps: number;
  /** Names of the parts as they follow each other. */
  order: string;
  voices: Voice[];
}

const folder = `${import.meta.dirname}/../../assets/sounds`;

const rate = 22050;

/** Kilobits a second of music, which has no high tones. */
const kilobits = 32;

/**
 * MP3 decoders put up to a twentieth of a second before the music; some take it away again. So loops begin a little later,
 * and their file goes on for as long after the end.
 */
const lead = 0.06;

const read = <T>(name: string): T => JSON.parse(readFileSync(`${folder}/${name}.json`, 'utf8'));

const sixteenBits = (samples: Float32Array) => Int16Array.from(samples, value => Math.round(value * 32767));

function toWav(samples: Float32Array): Buffer {
  const bytes = samples.length * 2;
  const wav = Buffer.alloc(44 + bytes);
  wav.write('RIFF', 0, 'latin1');
  wav.writeUInt32LE(36 + bytes, 4);
  wav.write('WAVEfmt ', 8, 'latin1');
  wav.writeUInt32LE(16, 16);
  wav.writeUInt16LE(1, 20);
  wav.writeUInt16LE(1, 22);
  wav.writeUInt32LE(rate, 24);
  wav.writeUInt32LE(rate * 2, 28);
  wav.writeUInt16LE(2, 32);
  wav.writeUInt16LE(16, 34);
  wav.write('data', 36, 'latin1');
  wav.writeUInt32LE(bytes, 40);
  for (const [i, value] of sixteenBits(samples).entries()) wav.writeInt16LE(value, 44 + 2 * i);
  return wav;
}

function toMp3(loop: Float32Array): Buffer {
  const length = loop.length + Math.ceil(2 * lead * rate);
  const samples = Float32Array.from({ length }, (_, i) => loop[i % loop.length]!);
  const encoder = new Mp3Encoder(1, rate, kilobits);
  return Buffer.concat(
    [encoder.encodeBuffer(sixteenBits(samples)), encoder.flush()].map(part => Buffer.from(part)),
  );
}

interface Note {
  pitches: number[];
  at: number;
  steps: number;
}

function notesOf(part: string, steps: number): Note[] {
  const notes: Note[] = [];
  let at = 0;
  for (const word of part.split(/[\s|]+/).filter(Boolean)) {
    const [names = '', times = '1'] = word.split('*');
    const length = Number(times);
    if (names !== '.') notes.push({ pitches: names.split('+').map(pitchOf), at, steps: length });
    at += length;
  }
  if (at !== steps) throw new Error(`A part has ${at} steps in place of ${steps}: ${part}`);
  return notes;
}

const sizeOf = ({ tempo, steps, order }: Music) =>
  Math.round(((order.split(' ').length * steps * 60) / tempo) * rate);

/** Tones that ring on over the end are heard at the start, so the loop has no seam. */
function renderMusic(music: Music): Float32Array {
  const { tempo, steps, order, voices } = music;
  const step = 60 / tempo;
  const parts = order.split(' ');
  const samples = new Float32Array(sizeOf(music));
  for (const { tone, ring = 1, parts: own } of voices)
    for (const [i, name] of parts.entries())
      for (const { pitches, at, steps: length } of notesOf(own[name] ?? `.*${steps}`, steps))
        for (const pitch of pitches)
          addTone(samples, rate, { ...tone, length: length * step * ring }, pitch, (i * steps + at) * step);
  return level(samples, 0.5);
}

/** The samples of all sounds, by name. */
export const renderEffects = (): Record<string, Float32Array> =>
  Object.fromEntries(
    Object.entries(read<Record<string, Effect>>('effects')).map(([name, { tones, peak = 0.6 }]) => [
      name,
      renderTones(tones, rate, peak),
    ]),
  );

const readMusic = () => read<Record<string, Music>>('music');

export const renderLoops = (): Record<string, Float32Array> =>
  Object.fromEntries(Object.entries(readMusic()).map(([name, music]) => [name, renderMusic(music)]));

/** All sounds by path, such as "sound/sound_1". The same lists always give the same bytes. */
export async function buildSounds(): Promise<Record<string, Sound>> {
  const sounds: Record<string, Sound> = {};
  for (const [name, samples] of Object.entries(renderEffects()))
    sounds[`sound/${name}`] = { file: toWav(samples), ending: '.wav', length: samples.length / rate };
  for (const [name, music] of Object.entries(readMusic())) {
    const { mp3 } = await kept(['sounds', 'synth'], music, () => ({ mp3: toMp3(renderMusic(music)) }));
    sounds[`sound/${name}`] = { file: mp3!, ending: '.mp3', length: sizeOf(music) / rate, start: lead };
  }
  return sounds;
}
