import { readFileSync } from 'node:fs';
import { addTone, level, pitchOf, renderTones, type Tone } from './synth';

/** Turns the lists in assets/sounds into WAV files. */

export interface Sound {
  wav: Buffer;
  /** Seconds. */
  length: number;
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

/** Music has no high tones and is long: half the samples are enough. */
const musicRate = 11025;

const read = <T>(name: string): T => JSON.parse(readFileSync(`${folder}/${name}.json`, 'utf8'));

function toWav(samples: Float32Array, samplesPerSecond: number): Sound {
  const bytes = samples.length * 2;
  const wav = Buffer.alloc(44 + bytes);
  wav.write('RIFF', 0, 'latin1');
  wav.writeUInt32LE(36 + bytes, 4);
  wav.write('WAVEfmt ', 8, 'latin1');
  wav.writeUInt32LE(16, 16);
  wav.writeUInt16LE(1, 20);
  wav.writeUInt16LE(1, 22);
  wav.writeUInt32LE(samplesPerSecond, 24);
  wav.writeUInt32LE(samplesPerSecond * 2, 28);
  wav.writeUInt16LE(2, 32);
  wav.writeUInt16LE(16, 34);
  wav.write('data', 36, 'latin1');
  wav.writeUInt32LE(bytes, 40);
  for (const [i, value] of samples.entries()) wav.writeInt16LE(Math.round(value * 32767), 44 + 2 * i);
  return { wav, length: samples.length / samplesPerSecond };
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

/** Tones that ring on over the end are heard at the start, so the loop has no seam. */
function renderMusic({ tempo, steps, order, voices }: Music): Float32Array {
  const step = 60 / tempo;
  const parts = order.split(' ');
  const samples = new Float32Array(Math.round(parts.length * steps * step * musicRate));
  for (const { tone, ring = 1, parts: own } of voices)
    for (const [i, name] of parts.entries())
      for (const { pitches, at, steps: length } of notesOf(own[name] ?? `.*${steps}`, steps))
        for (const pitch of pitches)
          addTone(
            samples,
            musicRate,
            { ...tone, length: length * step * ring },
            pitch,
            (i * steps + at) * step,
          );
  return level(samples, 0.5);
}

/** All sounds by path, such as "sound/sound_1". The same lists always give the same bytes. */
export function renderSounds(): Record<string, Sound> {
  const sounds: Record<string, Sound> = {};
  const effects = read<Record<string, Effect>>('effects');
  for (const [name, { tones, peak = 0.6 }] of Object.entries(effects))
    sounds[`sound/${name}`] = toWav(renderTones(tones, rate, peak), rate);
  for (const [name, music] of Object.entries(read<Record<string, Music>>('music')))
    sounds[`sound/${name}`] = toWav(renderMusic(music), musicRate);
  return sounds;
}
