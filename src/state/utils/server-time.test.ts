/*
 * Checks day numbers, starts of days and weekdays by the server's calendar, which is eight hours
 * ahead of UTC. `at` turns a text into seconds and `setNow` sets the clock that the functions read
 * through `getSecond`. The opening time is kept in the module between tests, so a test that
 * depends on it sets it first.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { useClock } from '#startup/clock';
import {
  calculateExactDaysBetweenTimestamps,
  getActivityOpenDay,
  getDateOfCurrentWeekDay,
  getFullTimeFormate,
  getNextSomeDay,
  getNowHourMinutes,
  getSecond,
  getSecondOfCurrentWeekDay,
  getServerOpenDay,
  getTimeZero,
  getWeekDay,
  getWeightByOpenServerDay,
  setServerOpenTime,
} from './server-time';

/** Seconds of a date and time by the server's calendar. */
const at = (text: string) => Date.parse(`${text}+08:00`) / 1000;

let now = 0;

function setNow(text: string): void {
  now = at(text);
  // `now` is in seconds, the clock in milliseconds.
  useClock({ wall: () => now * 1000, steady: () => now * 1000 });
}

beforeEach(() => setNow('2024-03-01T08:30:15'));

describe('day numbers', () => {
  // Midnights count, not spans of 24 hours: 29 February begins 14 hours after the opening and is
  // day 2. The leap day makes 1 March day 3, and a year later it is 366 + 1 = 367.
  it.each([
    ['2024-02-28T23:59:58', 1],
    ['2024-02-28T23:59:59', 1],
    ['2024-02-29T00:00:00', 2],
    ['2024-03-01T00:00:00', 3],
    ['2025-02-28T12:00:00', 367],
  ])('at %s it is day %d since 28 February', (time, day) => {
    const opened = at('2024-02-28T10:00:00');
    setNow(time);
    setServerOpenTime(opened);
    expect([getServerOpenDay(), getActivityOpenDay(opened)]).toEqual([day, day]);
    // About 1.7e12 lies above the limit of 1e11, so it is taken as milliseconds and divided.
    setServerOpenTime(opened * 1000);
    expect(getServerOpenDay()).toBe(day);
  });

  it('starts with 1 while the opening time is unknown', () => {
    setServerOpenTime(0);
    expect(getServerOpenDay()).toBe(1);
  });

  it('chooses the weight of the latest day reached', () => {
    const weights = [
      [1, 30],
      [3, 10],
      [8, 50],
    ] as const;
    const byDay = [1, 2, 3, 7, 8, 100].map(day => {
      // For day 8 the server opened at 0:00 seven days ago, and 7 + 1 = 8. Days between two pairs
      // keep the earlier weight, as day 7 does that of day 3.
      setServerOpenTime(getNextSomeDay(1 - day));
      return getWeightByOpenServerDay(weights);
    });
    expect(byDay).toEqual([30, 30, 10, 10, 50, 50]);
  });

  // One second across midnight counts as 1, and 47 hours across two midnights as 2.
  it.each([
    ['2024-03-01T00:00:00', '2024-03-01T23:59:59', 0],
    ['2024-03-01T23:59:59', '2024-03-02T00:00:00', 1],
    ['2024-02-28T12:00:00', '2024-03-01T11:00:00', 2],
  ])('counts the midnights from %s to %s', (from, to, days) => {
    expect(calculateExactDaysBetweenTimestamps(at(from) * 1000, at(to) * 1000)).toBe(days);
  });
});

describe('calendar', () => {
  it('splits times of the server', () => {
    expect(getFullTimeFormate(at('2024-12-31T23:59:07'))).toEqual({
      month: 12,
      day: 31,
      hour: 23,
      minute: 59,
      second: 7,
    });
    expect(getNowHourMinutes()).toEqual({ hour: 8, minute: 30 });
  });

  it('finds the starts of days', () => {
    expect(getTimeZero(getSecond())).toBe(at('2024-03-01T00:00:00'));
    expect(getTimeZero(at('2024-03-01T00:00:00') * 1000)).toBe(at('2024-03-01T00:00:00'));
    expect(getNextSomeDay(1)).toBe(at('2024-03-02T00:00:00'));
    expect(getNextSomeDay(2, at('2024-02-28T23:59:59'))).toBe(at('2024-03-01T00:00:00'));
  });

  // The rows are Monday, Friday and Sunday of one week, so the dates expected below are the same
  // for each. Sunday must be 7: from there Monday is 1 - 7 = -6 days away, not one day ahead.
  it.each([
    ['2024-02-26T00:00:00', 1],
    ['2024-03-01T08:30:15', 5],
    ['2024-03-03T23:59:59', 7],
  ])('counts the week of %s from its Monday', (time, weekday) => {
    setNow(time);
    expect(getWeekDay()).toBe(weekday);
    expect(getSecondOfCurrentWeekDay(1, 23, 59, 59)).toBe(at('2024-02-26T23:59:59'));
    expect(getSecondOfCurrentWeekDay(7, 6, 0, 0)).toBe(at('2024-03-03T06:00:00'));
    expect(getDateOfCurrentWeekDay(5)).toEqual({ year: 2024, month: 3, day: 1 });
  });
});
