import { util } from 'protobufjs/minimal.js';
import { SAMPLE_RATE } from '#host/services';

// What the text `voice` of a chat message holds: how many seconds somebody speaks and, after a comma, the recording in
// Base64. It comes from other players: read it only with the functions of this file.

/** Seconds. A recording of them travels in one request, and to all who hear it. */
export const LONGEST_VOICE = 10;
/** Two samples share a byte. */
const BYTES_PER_SECOND = SAMPLE_RATE / 2;

export interface Voice {
  /** Whole ones. */
  seconds: number;
  /** Missing once the server has let go of it. */
  sound?: Uint8Array;
}

const FORM = /^(\d{1,2})(?:,([A-Za-z\d+/]+={0,2}))?$/;

export function voiceText(sound: Uint8Array): string {
  return `${secondsOf(sound.length)},${util.base64.encode(sound, 0, sound.length)}`;
}

/** Nothing for a text that is no voice message. */
export function voiceOf(text = ''): Voice | undefined {
  const [, length, base64] = FORM.exec(text) ?? [];
  const seconds = Number(length);
  if (!(seconds > 0 && seconds <= LONGEST_VOICE)) return undefined;
  if (!base64) return { seconds };
  if (base64.length % 4 > 0) return undefined;
  const sound = new Uint8Array(util.base64.length(base64));
  util.base64.decode(base64, sound, 0);
  return secondsOf(sound.length) === seconds ? { seconds, sound } : undefined;
}

/** Whether it can be heard. */
export const isRecording = (text: string): boolean => voiceOf(text)?.sound !== undefined;

/** Still says how long it was. */
export const withoutSound = (text: string): string => text.replace(/,.*/, '');

const secondsOf = (bytes: number): number => Math.ceil(bytes / BYTES_PER_SECOND);
