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

/** Local minus server seconds; 0 until the login reply tells the server's time. */
export const serverClock = { curServerTime: 0 };

export function syncServerClock(serverSecond: number): void {
  serverClock.curServerTime = Math.floor(localTime() / 1000) - serverSecond;
}

/** Server time in seconds, with its fraction. */
export function serverTime(): number {
  return localTime() / 1000 - serverClock.curServerTime;
}
