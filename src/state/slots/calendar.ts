import { getLocalStorage, setLocalStorage } from '../utils';
import { Slot } from './slot';

/** What a feature tells the calendar of its row in `ActivitySchedule`, as far as the row does not say it. */
export interface CalendarEntry {
  /** Weekdays on which it takes place, 1 for Monday. Only what happens each day (`type` 1) needs none. */
  days?(): readonly number[];
  /** Its place in the timetable, if that isn't where the row's hours begin. */
  startsAt?: readonly [hour: number, minute: number];
  /** When it is on, or will be next, in server seconds; nothing while that is unknown. Without this, at the row's hours. */
  times?(): { openTime: number; closeTime: number } | undefined;
  /** For what goes on day and night: the text of its bar over those of the next days that follow each other. */
  bar?(days: readonly number[]): string;
  /** Asks the server for what the answers above need, if it is not here yet. */
  fetch?(): Promise<unknown>;
  /** False while it has nothing to offer within its hours, as before its first round: nobody is called there then. */
  isOn?(): boolean;
  /** Whether the button that leads there has a red point while it is on. */
  isRed?(): boolean | undefined;
}

/** By the ids of their rows. */
export const calendar = new Slot<CalendarEntry>();

export const calendarEntry = (id: number): CalendarEntry => calendar.get(id) ?? {};

export const calendarEntries = (): ReadonlyMap<number, CalendarEntry> => calendar;

const SEEN = 'calendarRed';

/** True once on each device: the way to the calendar has a red point then. */
export function isCalendarNew(): boolean {
  if (getLocalStorage(SEEN)) return false;
  setLocalStorage(SEEN, '1');
  return true;
}
