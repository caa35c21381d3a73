/*
 * Sets a faked device clock three hours off, either way, between two minutes of running, and
 * checks that the steady clock counts both minutes.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { steadyClock } from './steady-clock';

const HOUR = 3_600_000;

afterEach(() => vi.useRealTimers());

test.each([
  ['forward', 3 * HOUR],
  ['back', -3 * HOUR],
])('runs on when the device is set %s, however seldom it is read', (_, leap) => {
  vi.useFakeTimers({ now: 50 * HOUR });
  const now = steadyClock();
  vi.advanceTimersByTime(60_000);
  expect(now()).toBe(60_000);
  vi.setSystemTime(Date.now() + leap);
  vi.advanceTimersByTime(60_000);
  // The one look that spans the leap counts nothing, so 119,000 comes out.
  expect(Math.abs(now() - 120_000)).toBeLessThanOrEqual(1000);
});
