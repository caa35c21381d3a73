import { CCLog } from '#startup/cc-log';
import { serverTime } from '#startup/clock';
import { calendarTime, DAY, HOUR } from '#startup/game-calendar';

const MINUTE = 60;
const MONTH = 30 * DAY;
const YEAR = 365 * DAY;

export function fillNumber(value: number, width = 2): string {
  return String(value).padStart(width, '0');
}

export function add0(value: number): string {
  return fillNumber(value, 2);
}

/** Larger units begin only above their size: an hour still reads as 60 minutes, a day as 24 hours. */
function carry(value: number, size: number): [carried: number, left: number] {
  return value > size ? [Math.floor(value / size), value % size] : [0, value];
}

/** How long ago, from elapsed seconds. */
export function timeFormat(seconds: number): string {
  const [allMinutes] = carry(seconds, 60);
  const [allHours, minutes] = carry(allMinutes, 60);
  const [allDays, hours] = carry(allHours, 24);
  const [allMonths, days] = carry(allDays, 30);
  const [years, months] = carry(allMonths, 12);
  if (years) return `${years}年前`;
  if (months) return `${months}个月前`;
  if (days) return `${days}天前`;
  if (hours) return `${hours}小时前`;
  if (minutes) return `${minutes}分钟前`;
  return '刚刚';
}

/** How long ago a server time was, at most the given days. */
export function getOfflineTime(time: number | undefined, maxDays = 7): string | undefined {
  if (!time) return undefined;
  const now = serverTime();
  if (now < time) CCLog('获取离线时间-getOfflineTime', now, time);
  const elapsed = now - time;
  if (elapsed > maxDays * DAY) return `${maxDays}天前`;
  if (elapsed >= YEAR) return '1年前';
  if (elapsed >= MONTH) return `${Math.floor(elapsed / MONTH)}个月前`;
  if (elapsed >= DAY) return `${Math.floor(elapsed / DAY)}天前`;
  if (elapsed >= HOUR) return `${Math.floor(elapsed / HOUR)}小时前`;
  if (elapsed >= MINUTE) return `${Math.floor(elapsed / MINUTE)}分钟前`;
  return '刚刚';
}

/** Clock text. Without hours it is for spans of less than one: whole hours are dropped. */
export function timeConvert(seconds: number, withHours = true): string {
  const left = Math.max(0, seconds);
  const parts = [Math.floor(left / MINUTE) % 60, left % 60];
  if (withHours) parts.unshift(Math.floor(left / HOUR));
  return parts.map(part => (part < 10 ? `0${part}` : `${part}`)).join(':');
}

export interface TimeDate {
  secondTime: number;
  minuteTime: number;
  hourTime: number;
  dayTime: number;
  monthTime: number;
  yearTime: number;
  secondTimeStr: string;
  minuteTimeStr: string;
  hourTimeStr: string;
  dayTimeStr: string;
}

/** Exactly 24 hours stay hours; callers that show long spans add the days to them. */
export function getTimeDate(seconds: number, pad = true): TimeDate {
  const left = Math.max(0, Math.floor(seconds));
  const secondTime = left % 60;
  const minuteTime = Math.floor(left / MINUTE) % 60;
  const [allDays, hourTime] = carry(Math.floor(left / HOUR), 24);
  const [allMonths, dayTime] = carry(allDays, 30);
  const [yearTime, monthTime] = carry(allMonths, 12);
  const text = (value: number) => (pad ? add0(value) : String(value));
  return {
    secondTime,
    minuteTime,
    hourTime,
    dayTime,
    monthTime,
    yearTime,
    secondTimeStr: text(secondTime),
    minuteTimeStr: text(minuteTime),
    hourTimeStr: text(hourTime),
    dayTimeStr: text(dayTime),
  };
}

/** `second` keeps the fraction of the span. */
export function getTimeDayData(seconds: number): {
  day: number;
  hour: number;
  minute: number;
  second: number;
} {
  const left = Math.max(0, seconds);
  return {
    day: Math.floor(left / DAY),
    hour: Math.floor(left / HOUR) % 24,
    minute: Math.floor(left / MINUTE) % 60,
    second: left % 60,
  };
}

/** The two largest units of a span. */
export function getTimeDayString(seconds: number): string {
  const { day, hour, minute, second } = getTimeDayData(seconds);
  if (day) return `${fillNumber(day)}天${hour ? `${fillNumber(hour)}时` : ''}`;
  if (hour) return `${fillNumber(hour)}时${fillNumber(minute)}分`;
  return `${fillNumber(minute)}分${fillNumber(Math.floor(second))}秒`;
}

/** Countdown text: days only when there are some, and 0 for the tick after the end. */
export function getTimeTxt(seconds: number): string {
  const { day } = getTimeDayData(seconds);
  const clock = timeConvert(Math.floor(seconds) - day * DAY);
  return day ? `${day}天${clock}` : clock;
}

/** The same where there is little room: minutes and seconds count on the last day only. */
export function getShortTimeTxt(seconds: number): string {
  const { day, hour } = getTimeDayData(seconds);
  return day ? `${day}天${hour}时` : getTimeTxt(seconds);
}

export function dateTime(milliseconds: number): string {
  const { year, month, day, hour, minute, second } = calendarTime(milliseconds / 1000);
  return `${[year, add0(month), add0(day)].join('-')} ${[hour, minute, second].map(add0).join(':')}`;
}

/** The day of a time in milliseconds as a number of the form YYYYMMDD. */
export function formatDate(milliseconds: number): number {
  const { year, month, day } = calendarTime(milliseconds / 1000);
  return year * 10_000 + month * 100 + day;
}

/** How long something takes, in whole minutes: `8小时`, `1小时30分钟`. */
export function durationText(seconds: number): string {
  const minutes = Math.round(seconds / MINUTE);
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60];
  return `${hours > 0 ? `${hours}小时` : ''}${rest > 0 || hours === 0 ? `${rest}分钟` : ''}`;
}
