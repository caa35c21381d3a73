import type { PracticeDecoration } from '#messages/records/practice';

// The client and the server go by the same rules. Times are seconds.

/** So long a halo practises. */
export const LONGEST = 8 * 3600;
/** Whether a halo that began then has practised as long as it can. */
export const isOver = (begun: number, now: number): boolean => begun > 0 && begun + LONGEST <= now;
/** After so much practice in one day a halo earns half. */
export const TIRED = 12 * 3600;
/** Nobody robs a halo that has just begun. */
export const PROTECTED = 600;
/** Until somebody robs again. */
export const ROB_PAUSE = 300;
/** Until the same player comes back to the same room of others. */
export const ROOM_PAUSE = 1800;
/** Until a layer of weakness goes, and how many there are at most. */
export const WEAK_TIME = 1800;
export const MOST_WEAK = 5;
/** Between two looks for other rooms. */
export const FLUSH_PAUSE = 300;

/** Points in a player's room, and on a common floor. */
export const POINTS = 4;
export const FLOOR_POINTS = 10;

/** The most that a master may ask, in percent. */
export const HIGHEST_RATE = 20;

/** What a master gets for a whole practice that earns so much a minute. */
export const feeOf = (perMinute: number, rate: number): number =>
  Math.ceil((perMinute * LONGEST * rate) / 6000);

/** Minutes that pay, of a halo that had practised `before` on that day. After midnight it is fresh again. */
export function paidMinutes(elapsed: number, before: number, untilMidnight = Infinity): number {
  const time = Math.max(0, Math.min(elapsed, LONGEST));
  const evening = Math.min(time, untilMidnight);
  const fresh = time - evening + Math.max(0, Math.min(evening, TIRED - before));
  return Math.floor((fresh + (time - fresh) / 2) / 60);
}

// Free decorations

/** Sides of the square that one takes. */
export const SIZE = 150;
/** So far it may reach beyond an area. */
const MARGIN = 10;

/** From the middle of the yard. */
export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

export const areas: readonly Area[] = [
  { x: -183, y: -285, width: 330, height: 310 },
  { x: 183, y: -285, width: 330, height: 310 },
];

/** Whether it can stand so far from the middle of an area (from 1), beside what stands there. */
export function canStand(
  { id, pos = 0, x = 0, y = 0 }: PracticeDecoration,
  all: readonly PracticeDecoration[],
): boolean {
  const area = areas[pos - 1];
  if (!area) return false;
  const fits = (offset: number, length: number) => Math.abs(offset) + SIZE / 2 <= length / 2 + MARGIN;
  const isFree = all.every(
    other =>
      other.id === id ||
      other.pos !== pos ||
      Math.abs((other.x ?? 0) - x) >= SIZE ||
      Math.abs((other.y ?? 0) - y) >= SIZE,
  );
  return fits(x, area.width) && fits(y, area.height) && isFree;
}

/** Where one more is put down first: four have room in each area. In the middle of one when all is full. */
export function freePlace(id: number, all: readonly PracticeDecoration[]): PracticeDecoration {
  const places = areas.flatMap((_, i) =>
    [SIZE / 2, -SIZE / 2].flatMap(y => [-SIZE / 2, SIZE / 2].map(x => ({ id, pos: i + 1, x, y }))),
  );
  return places.find(place => canStand(place, all)) ?? { id, pos: 1, x: 0, y: 0 };
}
