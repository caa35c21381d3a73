import type { HourAndMinute, ScheduleRow } from '#features/activities/rows';
import { checkActivityScheduleTime, checkInTimePart } from '#features/activities/schedule';
import { calendarEntry } from '#state/slots/calendar';
import { sysData } from '#state/sys-data';
import { getNowHourMinutes, getServerOpenDay, getWeekDay } from '#state/utils';
import { ActivityScheduleType } from './rows';

export const timeList = [
  [0, 0],
  [12, 30],
  [19, 0],
  [19, 5],
  [20, 0],
  [21, 0],
] as const;

export const weekText = ['', '周一', '周二', '周三', '周四', '周五', '周六', '周日'] as const;

/** Never pointed out as what is on or comes next. */
const EVERY_DAY = 5;

const CONTEST = 3;
const FIRST_CONTEST = 9;
const CONTEST_DAYS = 3;
/** The event with which the contests begin. */
const FIRST_EVENT = 4_400_001;

/** What has a place in the game already. */
export function scheduleRows(): ScheduleRow[] {
  const { sysActivity, sysFuncOpen } = sysData;
  return sysActivity.activityScheduleConfigs.filter(
    ({ gobuttonListID }) => !gobuttonListID || sysFuncOpen.hasScreen(gobuttonListID),
  );
}

/** The next seven days, today first. */
export function getWeekSort(today = getWeekDay()): number[] {
  return Array.from({ length: 7 }, (_, i) => ((today - 1 + i) % 7) + 1);
}

/** What begins at each time of the list on a weekday; the first row of the table counts. */
export function getDayActivity(day = getWeekDay()): (ScheduleRow | undefined)[] {
  const rows = scheduleRows();
  return timeList.map(time => rows.find(row => beginsAt(row, day, time)));
}

/** What is not there each day has one beginning, on days that its feature knows. */
function beginsAt(
  { id, type, realTime = [] }: ScheduleRow,
  day: number,
  [hour, minute]: HourAndMinute,
): boolean {
  const isDaily = type === ActivityScheduleType.DAY;
  const { bar, days, startsAt } = calendarEntry(id);
  if (!isDaily && (bar || !days?.().includes(day))) return false;
  const starts = isDaily ? realTime : startsAt ? [startsAt] : realTime.slice(0, 1);
  return starts.some(([h, m]) => h === hour && m === minute);
}

/** The contest of each of the next days, today first. */
function contests(): (ScheduleRow | undefined)[] {
  const firstDay = sysData.sysActivity.activityConfigs.get(FIRST_EVENT)?.serverOpenDay;
  if (firstDay === undefined) return [];
  const rows = scheduleRows().filter(({ specialType }) => specialType === CONTEST);
  return getWeekSort().map((_, i) => {
    const day = (getServerOpenDay() + i - firstDay) % (firstDay + 9);
    return rows.find(({ id }) => id === FIRST_CONTEST + Math.floor(day / CONTEST_DAYS));
  });
}

export interface Bar {
  row: ScheduleRow;
  /** Weekdays that follow each other. */
  days: number[];
}

/** Contests over the days on which they run. */
export const contestBars = (): Bar[] => barsOf(contests());

/** What else goes on day and night, as its feature says. */
export function longBars(): Bar[] {
  return scheduleRows().flatMap(row => {
    const { bar, days } = calendarEntry(row.id);
    const on = days?.() ?? [];
    return bar ? barsOf(getWeekSort().map(day => (on.includes(day) ? row : undefined))) : [];
  });
}

/** From what is on each of the next days. What comes back within the week has two bars. */
function barsOf(rows: readonly (ScheduleRow | undefined)[]): Bar[] {
  const week = getWeekSort();
  const bars: Bar[] = [];
  for (const [i, row] of rows.entries()) {
    const last = bars.at(-1);
    if (last && last.row === row && last.days.at(-1) === week[i - 1]) last.days.push(week[i]!);
    else if (row) bars.push({ row, days: [week[i]!] });
  }
  return bars;
}

/** What is on today or comes next, contests apart. */
export function getDisplayActivity(): ScheduleRow | undefined {
  const today = getDayActivity().flatMap((row, slot) =>
    row && row.id !== EVERY_DAY ? [{ row, time: timeList[slot]! }] : [],
  );
  const now = getNowHourMinutes();
  for (const [i, { row, time }] of today.entries()) {
    const next = today[i + 1];
    if (!next) return checkActivityScheduleTime(row) ? row : today[0]!.row;
    if (checkInTimePart(now, time, next.time)) return checkActivityScheduleTime(row) ? row : next.row;
  }
  return undefined;
}
