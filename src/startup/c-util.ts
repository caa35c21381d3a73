import { isHalves, uint64ToText } from '#messages/uint64';
import { localTime, serverTime } from './clock';
import { DAY, dayNumber, dayStart, weekDay } from './game-calendar';
import { md5 } from './md5';

/** The signature of game requests and web-server posts: every peer must build the same text from the same fields. */
export function genSignParams(token: string, body: object): string {
  const fields = body as Record<string, unknown>;
  const text = Object.keys(fields)
    .sort()
    .map(key => signedField(key, fields[key]))
    .join('');
  return md5(`${text}#${token}`);
}

function signedField(key: string, value: unknown): string {
  if (value === undefined || typeof value === 'function') return '';
  if (Array.isArray(value) && value.length === 0) return '';
  return `${key}=${textOf(value)}&`;
}

/** Keys of items fill 64 bits and travel as two halves; they are numbers to the server. */
function textOf(value: unknown): string {
  if (Array.isArray(value)) return value.map(each => (each == null ? '' : textOf(each))).join(',');
  return isHalves(value) ? uint64ToText(value) : String(value);
}

/** The local clock, without the server's correction. */
export function getSecond(): number {
  return Math.floor(localTime() / 1000);
}

/** Counts to the last second of the server's day: 0 at 23:59:59. */
export function getSecondsUntilEndOfDay(): number {
  return untilEndOfDay(Math.floor(serverTime()));
}

/** The week ends with Sunday. */
export function getSecondsUntilEndOfWeek(): number {
  const now = Math.floor(serverTime());
  return (7 - weekDay(now)) * DAY + untilEndOfDay(now);
}

function untilEndOfDay(now: number): number {
  return dayStart(dayNumber(now)) + DAY - 1 - now;
}

/** Today's local date as a number of the form YYYYMMDD. */
export function formatDate(): number {
  const now = new Date();
  return now.getFullYear() * 10_000 + (now.getMonth() + 1) * 100 + now.getDate();
}

export function formatLog(): string {
  const now = new Date();
  const date = [now.getFullYear(), twoDigits(now.getMonth() + 1), twoDigits(now.getDate())].join('/');
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()].map(twoDigits).join(':');
  return `[${date} ${time} ${now.getMilliseconds()}]`;
}

export function formatHour(seconds: number): string {
  const { hours, minutes, rest } = split(seconds);
  return `${hours > 0 ? `${hours}小时` : ''}${twoDigits(minutes)}分${twoDigits(rest)}秒`;
}

export function formatMinute(seconds: number): string {
  const { hours, minutes, rest } = split(seconds);
  return `${hours > 0 ? `${hours}:` : ''}${twoDigits(minutes)}:${twoDigits(rest)}`;
}

/** The numbers from 0 to n − 1 in a random order. */
export function getRandomArray(n: number): number[] {
  const list = Array.from({ length: n }, (_, i) => i);
  for (let i = 0; i < n; i++) {
    const other = Math.floor(Math.random() * n);
    [list[i], list[other]] = [list[other]!, list[i]!];
  }
  return list;
}

/** A countdown that ran out a moment ago stands at 0. */
function split(seconds: number): { hours: number; minutes: number; rest: number } {
  const whole = Math.max(0, Math.floor(seconds));
  return { hours: Math.floor(whole / 3600), minutes: Math.floor(whole / 60) % 60, rest: whole % 60 };
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}
