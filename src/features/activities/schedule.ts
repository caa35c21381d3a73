import { dayNumber, timeOn } from '#startup/game-calendar';
import { calendarEntry } from '#state/slots/calendar';
import { getSecond } from '#state/utils';
import type { HourAndMinute, ScheduleRow } from './rows';

interface Times {
  openTime: number;
  closeTime: number;
}

/** In server seconds. Outside all of its hours it gives the last of today, if its feature does not know better. */
export function getAcitivtyScheduleTime({ id = 0, realTime, closeTime }: Hours): Times {
  const { times } = calendarEntry(id);
  if (times) return times() ?? { openTime: 0, closeTime: 0 };
  const today = dayNumber(getSecond());
  const at = (time: HourAndMinute = []) => timeOn(today, time);
  const slots = (realTime ?? []).map((open, i) => ({ openTime: at(open), closeTime: at(closeTime?.[i]) }));
  return slots.find(isNow) ?? slots.at(-1) ?? { openTime: 0, closeTime: 0 };
}

type Hours = Partial<Pick<ScheduleRow, 'id' | 'realTime' | 'closeTime'>>;

const isNow = ({ openTime, closeTime }: Times) => openTime <= getSecond() && getSecond() < closeTime;

/** What has no hours of its own is on the whole day. */
export function checkActivityScheduleTime(row: Hours): boolean {
  const hasHours = !!row.realTime?.[0]?.length && !!row.closeTime?.[0]?.length;
  return (!hasHours && !calendarEntry(row.id ?? 0).times) || isNow(getAcitivtyScheduleTime(row));
}

/** Whether a time of the day lies from the first to before the second. */
export function checkInTimePart(
  { hour, minute }: { hour: number; minute: number },
  start: HourAndMinute,
  end: HourAndMinute,
): boolean {
  const minutes = ([h = 0, m = 0]: HourAndMinute) => h * 60 + m;
  const time = hour * 60 + minute;
  return minutes(start) <= time && time < minutes(end);
}
