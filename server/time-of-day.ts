/*
 * Turns a written time of day, with or without a weekday, into the first such moment that is not
 * before `now`.
 */
import { DAY, dayNumber, timeOn, weekDay } from '#startup/game-calendar';

const WEEK = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'];

/** The next time in the game's calendar that is called so: "saturday 19:55" or "19:55". Seconds. */
export function nextTime(text: string, now: number): number {
  const [, day = '', hour, minute] = /^(?:([a-z]+) )?(\d?\d):(\d\d)$/.exec(text.trim().toLowerCase()) ?? [];
  // 1 for Monday to 7 for Sunday; 0 for no day or an unknown one.
  const weekday = WEEK.indexOf(day) + 1;
  if (!hour || (day && !weekday) || Number(hour) > 23 || Number(minute) > 59)
    throw new Error(`"${text}" is no time: write "saturday 19:55" or "19:55"`);
  let time = timeOn(dayNumber(now), [Number(hour), Number(minute)]);
  // Starts on the day of `now`, even if that time has passed, and goes on by whole days.
  while (time < now || (weekday && weekDay(time) !== weekday)) time += DAY;
  return time;
}
