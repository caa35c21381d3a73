/*
 * Runs the local and the server clock on a pretend device whose wall and steady times the cases
 * move by hand. Normal running moves both; a sleep or a changed clock moves the wall time alone,
 * which is how the code tells them apart from running. useClock reads both times when it is
 * called, so a case that starts on a wrong or different wall time has to call it again after
 * setting that. The last cases hold the ends of day and week against the server's calendar.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { getSecond, getSecondsUntilEndOfDay, getSecondsUntilEndOfWeek } from './c-util';
import {
  beginServerDay,
  localTime,
  serverClock,
  serverTime,
  setAway,
  syncServerClock,
  useClock,
} from './clock';
import { dayNumber } from './game-calendar';

const HOUR = 3600;
/** Wednesday 1 May 2024, 22:00 by the server's calendar. */
const EVENING = Date.UTC(2024, 4, 1, 14) / 1000;

const device = { wallMs: 0, steadyMs: 0 };

function run(seconds: number): void {
  device.wallMs += seconds * 1000;
  device.steadyMs += seconds * 1000;
}

function setDeviceClock(byHours: number): void {
  device.wallMs += byHours * HOUR * 1000;
}

/** A device that slept: its steady clock stood still. */
function sleep(seconds: number): void {
  device.wallMs += seconds * 1000;
}

beforeEach(() => {
  device.wallMs = EVENING * 1000;
  device.steadyMs = 5000;
  useClock({ wall: () => device.wallMs, steady: () => device.steadyMs });
  serverClock.curServerTime = 0;
});

describe('server clock', () => {
  it('is the local clock until the server tells its time', () => {
    run(1.9);
    expect([getSecond(), Math.floor(serverTime())]).toEqual([EVENING + 1, EVENING + 1]);
    syncServerClock(EVENING + 31);
    // The local second is EVENING + 1, and taking EVENING + 31 from it gives -30; the remaining
    // 0.9 seconds go into the fraction.
    expect(serverClock.curServerTime).toBe(-30);
  });

  it('is never ahead of the server, nor in yesterday once the server has told of a new day', () => {
    const midnight = EVENING + 2 * HOUR;
    run(0.9);
    syncServerClock(midnight - 10);
    run(9.9);
    // The sync set 900 milliseconds aside as the fraction, so the client stands at midnight - 10 +
    // 9.9.
    expect(serverTime()).toBeCloseTo(midnight - 0.1);
    // Adding the 30 seconds of BEHIND to midnight - 0.1 lands in the new day, so its start becomes
    // the time. The second call finds the clock already past that start and must not turn it back.
    beginServerDay();
    expect(serverTime()).toBe(midnight);
    run(0.5);
    beginServerDay();
    expect(serverTime()).toBe(midnight + 0.5);
  });

  it.each([-30 * 24, -8, 0, 0.5, 9, 400 * 24])('holds on a device that is wrong by %d hours', hours => {
    setDeviceClock(hours);
    useClock({ wall: () => device.wallMs, steady: () => device.steadyMs });
    syncServerClock(EVENING);
    run(90);
    expect(Math.floor(serverTime())).toBe(EVENING + 90);
    expect(getSecondsUntilEndOfDay()).toBe(2 * HOUR - 1 - 90);
  });

  it.each([
    ['set forward while the game runs', () => setDeviceClock(3), 0],
    ['set back while the game runs', () => setDeviceClock(-3), 0],
    [
      'asleep in the background',
      () => {
        setAway(true);
        sleep(5 * HOUR);
        setAway(false);
      },
      5 * HOUR,
    ],
    [
      'set back in the background',
      () => {
        setAway(true);
        // Steady time gains 60 seconds while wall time ends up almost five hours lower; the larger
        // of the two counts, so 60 seconds have passed.
        run(60);
        setDeviceClock(-5);
        setAway(false);
      },
      60,
    ],
  ])('goes on when the device was %s', (_, happen, passed) => {
    syncServerClock(EVENING);
    run(10);
    happen();
    run(10);
    expect(Math.floor(serverTime())).toBe(EVENING + 20 + passed);
  });

  it.each<[string, () => void, boolean]>([
    ['an hour in the background', () => run(HOUR), false],
    ['a sleep', () => sleep(60), true],
    ['a clock set forward', () => setDeviceClock(1), true],
    ['a clock set back', () => setDeviceClock(-1), true],
  ])('says whether the server has to be asked after %s', (_, happen, isUnsure) => {
    happen();
    // Going away from the foreground gives false whatever happened before. It also restarts the
    // measurement, so only the second happening is judged.
    expect(setAway(true)).toBe(false);
    happen();
    expect(setAway(false)).toBe(isUnsure);
  });

  it('follows the wall clock while it is away, before anything tells that the game is back', () => {
    setAway(true);
    sleep(HOUR);
    expect(localTime()).toBe((EVENING + HOUR) * 1000);
  });
});

describe('end of day and week', () => {
  it.each([
    ['Monday 0:00', '2024-04-29T00:00:00+08:00', 86_399, 6],
    ['Wednesday noon', '2024-05-01T12:00:00+08:00', 43_199, 4],
    ['Saturday, last second', '2024-05-04T23:59:59+08:00', 0, 1],
    ['Sunday 0:00', '2024-05-05T00:00:00+08:00', 86_399, 0],
    ['Sunday, last second', '2024-05-05T23:59:59+08:00', 0, 0],
  ])('%s', (_, time, untilEndOfDay, daysLeft) => {
    device.wallMs = Date.parse(time);
    useClock({ wall: () => device.wallMs, steady: () => device.steadyMs });
    expect(getSecondsUntilEndOfDay()).toBe(untilEndOfDay);
    // For Wednesday noon, 86,400 - 1 - 43,200 leaves 43,199 seconds of the day, and four whole
    // days follow until Sunday ends.
    expect(getSecondsUntilEndOfWeek()).toBe(daysLeft * 86_400 + untilEndOfDay);
  });

  it('comes at the same moment on devices of every time zone, summer time or not', () => {
    const springForward = Date.UTC(2024, 2, 10) / 1000;
    const days = ['Asia/Shanghai', 'America/New_York', 'Pacific/Auckland'].map(name => {
      vi.stubEnv('TZ', name);
      return Array.from({ length: 72 }, (_, hour) => dayNumber(springForward + hour * HOUR));
    });
    vi.unstubAllEnvs();
    // The 72 hours begin at 08:00 by the server's calendar, so the day changes at hours 16, 40 and
    // 64. New York goes over to summer time within them.
    expect(days[0]!.filter((day, i) => i > 0 && day !== days[0]![i - 1])).toHaveLength(3);
    expect(days[1]).toEqual(days[0]);
    expect(days[2]).toEqual(days[0]);
  });
});
