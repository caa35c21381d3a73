export const HOUR = 3600;
export const DAY = 24 * HOUR;

/**
 * The calendar of the game is the server's, at UTC+8 the whole year: days, weeks and opening hours change for all
 * players together, whatever time zone or summer time a device is set to. Times are seconds.
 */
const ZONE = 8 * HOUR;

/** Days since 1 January 1970, which was a Thursday. */
export function dayNumber(time: number): number {
  return Math.floor((time + ZONE) / DAY);
}

export function dayStart(day: number): number {
  return day * DAY - ZONE;
}

/** An hour of that day, as tables write it. */
export const timeOn = (day: number, [hour = 0, minute = 0]: readonly number[]): number =>
  dayStart(day) + hour * HOUR + minute * 60;

/** 1 is Monday, 7 is Sunday. */
export function weekDay(time: number): number {
  return ((dayNumber(time) + 3) % 7) + 1;
}

/** Weeks begin on Monday. */
export const weekNumber = (time: number): number => Math.floor((dayNumber(time) + 3) / 7);

export const weekStart = (week: number): number => dayStart(7 * week - 3);

export interface CalendarTime {
  year: number;
  month: number;
  day: number;
  hour: number;
  minute: number;
  second: number;
}

export function calendarTime(time: number): CalendarTime {
  const date = new Date((time + ZONE) * 1000);
  return {
    year: date.getUTCFullYear(),
    month: date.getUTCMonth() + 1,
    day: date.getUTCDate(),
    hour: date.getUTCHours(),
    minute: date.getUTCMinutes(),
    second: date.getUTCSeconds(),
  };
}

/** Year, month from 1, day, hour, minute and second, as tables write them. */
export type DateAndTime = readonly [number, number, number, number, number, number];

export function secondOf([year, month, day, hour, minute, second]: DateAndTime): number {
  return Date.UTC(year, month - 1, day, hour, minute, second) / 1000 - ZONE;
}

/** 0:00 of the first day of the month after the one that holds the time. */
export function nextMonthStart(time: number): number {
  let day = dayNumber(time);
  do day++;
  while (calendarTime(dayStart(day)).day !== 1);
  return dayStart(day);
}
