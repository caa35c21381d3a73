import { dayNumber, dayStart } from './game-calendar';

/** The device's clock, which its owner and the network set, and one that only runs on. Both in milliseconds. */
export interface ClockSource {
  wall(): number;
  steady(): number;
}

const device: ClockSource = {
  wall: () => Date.now(),
  steady: () => performance.now(),
};

let source = device;
let start = { time: source.wall(), wall: source.wall(), steady: source.steady() };
let away = false;

function restartFrom(time: number): void {
  start = { time, wall: source.wall(), steady: source.steady() };
}

/** Without an argument, the device's own clock. */
export function useClock(next: ClockSource = device): void {
  source = next;
  away = false;
  restartFrom(next.wall());
}

/** Milliseconds of the device's clock as it stood at the start, unmoved by whoever sets it while the game runs. */
export function localTime(): number {
  const ran = source.steady() - start.steady;
  // Steady clocks stop while a device sleeps; then only the wall clock knows how long that was.
  return start.time + (away ? Math.max(ran, source.wall() - start.wall) : ran);
}

/** What clocks may differ by without anybody having slept or set one. Milliseconds. */
const DRIFT = 1000;

/**
 * To be told when the game goes to the background and when it comes back. True when the device's clocks do not agree on
 * how long it was away: it has slept, or somebody has set one of them. Then only the server knows the time.
 */
export function setAway(isAway: boolean): boolean {
  const [ran, passed] = [source.steady() - start.steady, source.wall() - start.wall];
  const isUnsure = away && Math.abs(passed - ran) > DRIFT;
  restartFrom(localTime());
  away = isAway;
  return isUnsure;
}

/** Local minus server seconds, and the milliseconds that the local clock was past one; 0 until the server tells its time. */
export const serverClock = { curServerTime: 0, fraction: 0 };

/**
 * The server tells whole seconds. Without the local fraction the client is never ahead of it, and asks for nothing that
 * has yet to begin there.
 */
export function syncServerClock(serverSecond: number): void {
  const time = localTime();
  serverClock.fraction = time % 1000;
  serverClock.curServerTime = Math.floor(time / 1000) - serverSecond;
}

/** Seconds, more than the client is ever behind: a part of one, and the way of the answer that told the time. */
const BEHIND = 30;

/** The server says that a day has begun: from now on it is that day here, too. */
export function beginServerDay(): void {
  const start = dayStart(dayNumber(serverTime() + BEHIND));
  if (serverTime() < start) syncServerClock(start);
}

/** Server time in seconds, with its fraction. */
export function serverTime(): number {
  return (localTime() - serverClock.fraction) / 1000 - serverClock.curServerTime;
}
