/*
 * Checks the texts and records made from spans and times, mostly by tables of seconds and expected
 * results. The functions disagree on when a full unit carries over, so many rows sit right on a
 * border: one day is `24小时前` for `timeFormat` but `1天前` for `getOfflineTime`. Cases that measure
 * from now set the clock first.
 */
import { describe, expect, it, vi } from 'vitest';
import { serverClock, useClock } from '#startup/clock';
import {
  dateTime,
  fillNumber,
  formatDate,
  getOfflineTime,
  getShortTimeTxt,
  getTimeDate,
  getTimeDayData,
  getTimeDayString,
  getTimeTxt,
  timeConvert,
  timeFormat,
} from './time-texts';

const HOUR = 3600;
const DAY = 24 * HOUR;

// A unit begins only above its size: 3600 seconds stay 60 minutes, while 3661 give 61 minutes and
// so one hour. Months have 30 days and years 12 of those, so 390 days already make a year.
it.each([
  [0, '刚刚'],
  [60, '刚刚'],
  [61, '1分钟前'],
  [HOUR, '60分钟前'],
  [HOUR + 61, '1小时前'],
  [DAY, '24小时前'],
  [DAY + HOUR, '1天前'],
  [30 * DAY, '30天前'],
  [31 * DAY, '1个月前'],
  [12 * 30 * DAY, '12个月前'],
  [13 * 30 * DAY, '1年前'],
])('timeFormat of %d seconds', (seconds, text) => {
  expect(timeFormat(seconds)).toBe(text);
});

describe('getOfflineTime', () => {
  const now = 1_700_000_000;

  // Here a unit begins at exactly its size, and `maxDays` is tested first: 8 days read as 7 by
  // default.
  it.each([
    [59, undefined, '刚刚'],
    [60, undefined, '1分钟前'],
    [2 * HOUR - 1, undefined, '1小时前'],
    [DAY, undefined, '1天前'],
    [7 * DAY, undefined, '7天前'],
    [8 * DAY, undefined, '7天前'],
    [45 * DAY, 1000, '1个月前'],
    [800 * DAY, 1000, '1年前'],
  ])('%d seconds ago, at most %s days', (elapsed, maxDays, text) => {
    useClock({ wall: () => now * 1000, steady: () => 0 });
    expect(getOfflineTime(now - elapsed, maxDays)).toBe(text);
  });

  it('has no text without a time', () => {
    expect([getOfflineTime(0), getOfflineTime(undefined)]).toEqual([undefined, undefined]);
  });

  it('measures against the server, and notes a time to come', () => {
    const log = vi.spyOn(console, 'info').mockReturnValue(undefined);
    useClock({ wall: () => (now + 3 * DAY) * 1000, steady: () => 0 });
    // The wall clock is three days ahead and this offset takes them off again, so server time is
    // `now`.
    serverClock.curServerTime = 3 * DAY;
    // The second time gives a span of -5, which passes no threshold and ends at `刚刚`; it alone is
    // logged.
    expect([getOfflineTime(now - HOUR), getOfflineTime(now + 5)]).toEqual(['1小时前', '刚刚']);
    expect(log).toHaveBeenCalledOnce();
    serverClock.curServerTime = 0;
  });
});

it.each([
  [-3, '00:00:00', '00:00'],
  [0, '00:00:00', '00:00'],
  [59, '00:00:59', '00:59'],
  [65.5, '00:01:05.5', '01:05.5'],
  [HOUR, '01:00:00', '00:00'],
  [3700, '01:01:40', '01:40'],
  [100 * HOUR, '100:00:00', '00:00'],
])('timeConvert of %d seconds', (seconds, withHours, without) => {
  expect([timeConvert(seconds), timeConvert(seconds, false)]).toEqual([withHours, without]);
});

describe('getTimeDate', () => {
  // 400 days are 13 months and 10 days, and the 13 months then split into one year and one month.
  it.each([
    [5, [0, 0, 0, 0, 0, 5]],
    [DAY, [0, 0, 0, 24, 0, 0]],
    [DAY + HOUR + 61, [0, 0, 1, 1, 1, 1]],
    [30 * DAY, [0, 0, 30, 0, 0, 0]],
    [31 * DAY, [0, 1, 1, 0, 0, 0]],
    [400 * DAY, [1, 1, 10, 0, 0, 0]],
  ])('splits %d seconds', (seconds, parts) => {
    const split = getTimeDate(seconds);
    expect([
      split.yearTime,
      split.monthTime,
      split.dayTime,
      split.hourTime,
      split.minuteTime,
      split.secondTime,
    ]).toEqual(parts);
  });

  it('pads its texts on wish', () => {
    expect(getTimeDate(5)).toMatchObject({ secondTimeStr: '05', dayTimeStr: '00' });
    expect(getTimeDate(5, false)).toMatchObject({ secondTimeStr: '5', dayTimeStr: '0' });
  });
});

it.each([
  [-1, '00分00秒', '00:00:00', '00:00:00'],
  [59.9, '00分59秒', '00:00:59', '00:00:59'],
  [HOUR, '01时00分', '01:00:00', '01:00:00'],
  [DAY - 1, '23时59分', '23:59:59', '23:59:59'],
  [DAY, '01天', '1天00:00:00', '1天0时'],
  [90_061, '01天01时', '1天01:01:01', '1天1时'],
  [100 * DAY, '100天', '100天00:00:00', '100天0时'],
])('countdown of %d seconds', (seconds, ...texts) => {
  // The order must match the three texts in each row.
  const forms = [getTimeDayString, getTimeTxt, getShortTimeTxt];
  expect(forms.map(form => form(seconds))).toEqual(texts);
});

it('keeps the fraction of the seconds in day records', () => {
  expect(getTimeDayData(90_061.5)).toEqual({ day: 1, hour: 1, minute: 1, second: 1.5 });
});

it('writes dates of the server', () => {
  // The fixed offset keeps the expected hour independent of the machine's time zone.
  const time = Date.parse('2024-05-01T09:03:07+08:00');
  expect([dateTime(time), formatDate(time), fillNumber(7, 3), fillNumber(1234, 3)]).toEqual([
    '2024-05-01 09:03:07',
    20240501,
    '007',
    '1234',
  ]);
});
