/*
 * Replaces clock and timers by a device driven by hand, to show when `limit` fires at once and
 * when it waits another second.
 */
import { afterEach, expect, it } from 'vitest';
import { useClock } from '../clock';
import { limit, useTimers } from './timers';

afterEach(() => {
  useClock();
  useTimers();
});

/** A device whose timers run only when it finds the time. */
function busyDevice() {
  const device = { now: 0, timers: new Map<() => void, number>() };
  useClock({ wall: () => device.now, steady: () => device.now });
  useTimers({
    after(milliseconds, callback) {
      device.timers.set(callback, device.now + milliseconds);
      return () => device.timers.delete(callback);
    },
  });
  return (time: number) => {
    device.now = time;
    // The copy keeps timers set by a callback for the next run; `delete` passes over those called
    // off meanwhile.
    for (const [callback, due] of [...device.timers]) {
      if (due <= time && device.timers.delete(callback)) callback();
    }
  };
}

it('a limit that comes late gives the answer another second', () => {
  const runAt = busyDevice();
  const late: string[] = [];
  limit(3500, () => late.push('on time'));
  runAt(3600);
  expect(late).toEqual(['on time']);

  limit(3500, () => late.push('never answered'));
  const answered = limit(3500, () => late.push('answered in the last moment'));
  // Both limits were due at 7100, so at 60000 they are 52900 late and wait until 61000.
  runAt(60_000);
  expect(late).toHaveLength(1);
  answered();
  runAt(61_000);
  expect(late).toEqual(['on time', 'never answered']);
});
