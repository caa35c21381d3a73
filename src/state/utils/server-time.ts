import { serverTime } from '#startup/clock';
import { type CalendarTime, calendarTime, dayNumber, dayStart, weekDay } from '#startup/game-calendar';

/** The server's time in whole seconds, by which everything in the game begins and ends. */
export function getSecond(): number {
  return Math.floor(serverTime());
}

/** Opening times of servers come in milliseconds, all other server times in seconds. */
function toSeconds(time: number): number {
  return time > 1e11 ? time / 1000 : time;
}

let openTime = 0;

/** The time at which the player's server opened, in seconds or milliseconds. */
export function setServerOpenTime(time: number): void {
  openTime = toSeconds(time);
}

/** 1 on the calendar day on which the server opened, and as long as that day is unknown. */
export function getServerOpenDay(): number {
  return openTime > 0 ? Math.max(1, getActivityOpenDay(openTime)) : 1;
}

/** 1 on the calendar day of the opening time. */
export function getActivityOpenDay(activityOpenTime: number): number {
  return dayNumber(getSecond()) - dayNumber(activityOpenTime) + 1;
}

/** Pairs of a server day and the weight that holds from that day on, in ascending order. */
export type DayWeights = readonly (readonly [fromDay: number, weight: number])[];

export function getWeightByOpenServerDay(weights: DayWeights): number {
  const today = getServerOpenDay();
  return weights.findLast(([fromDay]) => fromDay <= today)?.[1] ?? 0;
}

export function getFullTimeFormate(time: number): Omit<CalendarTime, 'year'> {
  const { month, day, hour, minute, second } = calendarTime(time);
  return { month, day, hour, minute, second };
}

export function getNowHourMinutes(): { hour: number; minute: number } {
  const { hour, minute } = calendarTime(getSecond());
  return { hour, minute };
}

/** 0:00 of the day that holds the time. */
export function getTimeZero(time: number): number {
  return dayStart(dayNumber(toSeconds(time)));
}

/** 0:00 of the day that many days after the base. */
export function getNextSomeDay(days: number, base = getSecond()): number {
  return dayStart(dayNumber(toSeconds(base)) + days);
}

/** Midnights between two times in milliseconds, so that a new day counts from its first second. */
export function calculateExactDaysBetweenTimestamps(from: number, to: number): number {
  return dayNumber(to / 1000) - dayNumber(from / 1000);
}

/** 1 is Monday, 7 is Sunday. */
export function getWeekDay(time = getSecond()): number {
  return weekDay(time);
}

export function getSecondOfCurrentWeekDay(day: number, hour: number, minute: number, second: number): number {
  return startOfWeekDay(day) + hour * 3600 + minute * 60 + second;
}

export function getDateOfCurrentWeekDay(weekday: number): Pick<CalendarTime, 'year' | 'month' | 'day'> {
  const { year, month, day } = calendarTime(startOfWeekDay(weekday));
  return { year, month, day };
}

function startOfWeekDay(day: number): number {
  const now = getSecond();
  return getNextSomeDay(day - weekDay(now), now);
}
