/** Sounds from short lists of tones. Everything fades in and out, so that no sound begins or ends with a click. */

type Wave = 'sine' | 'triangle' | 'square' | 'saw' | 'noise';

/** A value, or one that slides from the first to the second. */
type Slide = number | [from: number, to: number];

export interface Tone {
  wave: Wave;
  /** Hertz. */
  pitch?: Slide;
  /** In place of a pitch: names such as "C5 E5 G5", one after the other, `step` seconds apart. */
  notes?: string;
  step?: number;
  /** Seconds. */
  at?: number;
  length: number;
  /** 0 to 1. */
  volume?: number;
  /** Seconds until it is at its loudest. */
  attack?: number;
  /** How fast it dies away: 1 evenly, more for a strike. */
  fall?: number;
  /** Takes away what lies above, in hertz. */
  lowPass?: Slide;
  /** Metal in the sound, 0 to 3. */
  bell?: number;
  /** Trembling of the pitch: times a second, and share of the pitch. */
  tremble?: [rate: number, depth: number];
}

const tableSize = 2048;

/** Sine waves of these strengths make up one round of a wave. Few, as the high ones are what is shrill. */
const overtones: Record<Exclude<Wave, 'noise'>, number[]> = {
  sine: [1],
  triangle: [1, 0, -1 / 9, 0, 1 / 25],
  square: [0.9, 0, 0.3, 0, 0.18, 0, 0.08],
  saw: [0.7, 0.35, 0.23, 0.17, 0.12, 0.07],
};

const table = (strengths: number[]) =>
  Float32Array.from({ length: tableSize }, (_, i) =>
    strengths.reduce(
      (sum, strength, k) => sum + strength * Math.sin((2 * Math.PI * i * (k + 1)) / tableSize),
      0,
    ),
  );

const tables = Object.fromEntries(
  Object.entries(overtones).map(([wave, strengths]) => [wave, table(strengths)]),
) as Record<Exclude<Wave, 'noise'>, Float32Array>;

/** The same noise in every build. */
function noise(): () => number {
  let state = 0x2545f491;
  return () => {
    state ^= state << 13;
    state ^= state >>> 17;
    state ^= state << 5;
    return state / 2 ** 31;
  };
}

const semitones: Record<string, number> = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 };

/** "A4" is 440 Hz; "F#5", "Bb3". */
export function pitchOf(note: string): number {
  const [, letter, sign, octave] = note.match(/^([A-G])([#b]?)(\d)$/) ?? [];
  if (!letter) throw new Error(`No note "${note}"`);
  const key = semitones[letter]! + (sign === '#' ? 1 : sign === 'b' ? -1 : 0) + 12 * Number(octave);
  return 440 * 2 ** ((key - 57) / 12);
}

const slide = (value: Slide, share: number): number =>
  typeof value === 'number' ? value : value[0] * (value[1] / value[0]) ** share;

/** Adds a tone to the samples. What runs over their end goes on at their start: that is how loops close. */
export function addTone(samples: Float32Array, rate: number, tone: Tone, pitch: Slide, at: number): void {
  const { wave, length, volume = 0.5, attack = 0.004, fall = 2, lowPass, bell = 0, tremble } = tone;
  const count = Math.round(length * rate);
  const start = Math.round(at * rate);
  const random = noise();
  const round = tables[wave === 'noise' ? 'sine' : wave];
  let phase = 0;
  let low = 0;
  let lower = 0;
  for (let i = 0; i < count; i++) {
    const time = i / rate;
    const share = i / count;
    let frequency = slide(pitch, share);
    if (tremble) frequency *= 1 + tremble[1] * Math.sin(2 * Math.PI * tremble[0] * time);
    phase += frequency / rate;
    const fade = (1 - share) ** fall;
    let value: number;
    if (wave === 'noise') value = random();
    else {
      const bend = bell && bell * fade * 0.1 * Math.sin(2 * Math.PI * phase * 3.5);
      const turn = phase + bend;
      value = round[Math.floor((turn - Math.floor(turn)) * tableSize)]!;
    }
    if (lowPass) {
      const pull = 1 - Math.exp((-2 * Math.PI * slide(lowPass, share)) / rate);
      low += pull * (value - low);
      lower += pull * (low - lower);
      value = lower;
    }
    const rise = time < attack ? Math.sin((Math.PI / 2) * (time / attack)) ** 2 : 1;
    const index = (start + i) % samples.length;
    samples[index] = samples[index]! + value * volume * rise * fade;
  }
}

const soften = 0.004;

/** One sound, as long as its tones, with its loudest moment at `peak`. */
export function renderTones(tones: Tone[], rate: number, peak: number): Float32Array {
  const played = tones.flatMap(tone => {
    const pitches = tone.notes ? tone.notes.split(' ').map(pitchOf) : [tone.pitch ?? 440];
    return pitches.map((pitch, i) => ({ tone, pitch, at: (tone.at ?? 0) + i * (tone.step ?? 0) }));
  });
  const length = Math.max(...played.map(({ tone, at }) => at + tone.length));
  const samples = new Float32Array(Math.ceil(length * rate) + 1);
  for (const { tone, pitch, at } of played) addTone(samples, rate, tone, pitch, at);
  const edge = Math.round(soften * rate);
  for (let i = 0; i < edge; i++) samples[samples.length - 1 - i]! *= i / edge;
  return level(samples, peak);
}

export function level(samples: Float32Array, peak: number): Float32Array {
  const loudest = samples.reduce((most, value) => Math.max(most, Math.abs(value)), 0);
  return loudest ? samples.map(value => (value * peak) / loudest) : samples;
}
