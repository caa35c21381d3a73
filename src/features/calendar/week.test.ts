/*
 * Checks the calendar's rules for the order of weekdays, the slots of a day, bars, red points and
 * the row to point out, against tables put in by hand. Each test starts on a new stage. `schedule`
 * sets the opening time of the server and the tables, so it has to run before the functions that
 * read them. Entries added to `calendar` play the part of features that speak for their rows.
 */
import { beforeEach, expect, test } from 'vitest';
import type { ScheduleRow } from '#features/activities/rows';
import { checkActivityScheduleTime } from '#features/activities/schedule';
import { calendar } from '#state/slots/calendar';
import { NOON, putTables, startStage } from '#state/testing/stage';
import { getWeekDay } from '#state/utils';
import { setServerOpenTime } from '#state/utils/server-time';
import { ActivityCalendarData } from './calendar-data';
import { contestBars, getDayActivity, getDisplayActivity, getWeekSort, longBars } from './week';

const DAY = 86_400;

let stage: ReturnType<typeof startStage>;
beforeEach(() => {
  stage = startStage();
});

const row = (id: number, more: Partial<ScheduleRow>): ScheduleRow => ({
  id,
  type: 1,
  name: '',
  time: '',
  picture: '',
  des: '',
  rewards: [],
  ...more,
});

/**
 * Takes hour and minute pairs and makes them the single span of a row.
 */
const at = (open: [number, number], close: [number, number]) => ({ realTime: [open], closeTime: [close] });

/** A calendar with these rows, on a day of the server. */
function schedule(rows: ScheduleRow[], serverDay = 1): void {
  // Day 1 means that the server opened this noon; day 14 puts the opening 13 days back.
  setServerOpenTime(NOON - (serverDay - 1) * DAY);
  // Function 7 is the one without a screen, so rows that point to it drop out. The contests count
  // from server day 3.
  putTables({
    sysActivity: {
      activityScheduleConfigs: rows,
      activityConfigs: new Map([[4_400_001, { serverOpenDay: 3 }]]),
    },
    sysFuncOpen: { hasScreen: (id: number) => id !== 7 },
  });
}

test('the week goes on with Monday', () => {
  expect(getWeekSort(3)).toEqual([3, 4, 5, 6, 7, 1, 2]);
});

test('a time of the day has the first activity that begins then and has its place in the game', () => {
  // Row 1 has no screen, so at 19:05 row 2 wins over 3 by its place in the table. 19:10 is not a
  // time of the list, and the weekly row 5 names no days, so 20:00 stays empty.
  const rows = [
    row(1, { ...at([19, 5], [20, 0]), gobuttonListID: 7 }),
    row(2, at([19, 5], [20, 0])),
    row(3, at([19, 5], [20, 0])),
    row(4, at([19, 10], [20, 0])),
    row(5, { ...at([20, 0], [21, 0]), type: 2 }),
  ];
  schedule(rows);
  expect(getDayActivity().map(each => each?.id)).toEqual([
    ...[undefined, undefined, undefined],
    2,
    undefined,
    undefined,
  ]);
});

test('features say on which days they take place, and what goes on for days has a bar', () => {
  const today = getWeekDay();
  const [tomorrow = 0, yesterday = 0] = [getWeekSort()[1], getWeekSort()[6]];
  calendar.add({
    21: { days: () => [today] },
    22: { days: () => [yesterday, today, tomorrow], bar: ({ length }) => `${length}天` },
    23: { times: () => ({ openTime: NOON - DAY, closeTime: NOON + 60 }) },
  });
  const evening = at([20, 0], [20, 30]);
  schedule([
    row(21, { ...evening, type: 2 }),
    row(22, { ...evening, type: 2 }),
    row(24, { ...evening, type: 2 }),
  ]);
  // Index 4 of the time list is 20:00. Row 22 has a bar and row 24 names no days, so neither can
  // take the slot.
  const at20 = (day: number) => getDayActivity(day)[4]?.id;
  expect([at20(today), at20(tomorrow)]).toEqual([21, undefined]);
  // The week starts today and has yesterday as its seventh day, so three days in a row around
  // today fall into two bars.
  expect(longBars().map(({ days }) => days)).toEqual([[today, tomorrow], [yesterday]]);
  expect([row(21, evening), row(23, evening)].map(checkActivityScheduleTime)).toEqual([false, true]);
});

test('a red point ends for the day once the player has been there, and otherwise with what it tells', () => {
  let waits = true;
  calendar.add({ 21: { isRed: () => waits } });
  const data = new ActivityCalendarData();
  const seen = [data.isRed(21)];
  waits = false;
  seen.push(data.isRed(21));
  waits = true;
  seen.push(data.isRed(21));
  // A stored false lasts until the day number changes, while the false of the second call only
  // deleted the entry and let the third be true.
  data.activityCalendarRedMap.set(21, false);
  seen.push(data.isRed(21));
  stage.wait(DAY);
  expect([...seen, data.isRed(21)]).toEqual([true, false, true, false, true]);
});

test('contests take three days each, four of them in turn, from the third day on', () => {
  const contests = [9, 10, 11, 12].map(id => row(id, { type: 2, specialType: 3 }));
  const bars = (serverDay: number) => {
    schedule(contests, serverDay);
    return contestBars().map(({ row: { id }, days }) => [id, days.length, (days[0]! - getWeekDay() + 7) % 7]);
  };
  // Each entry is id, length and days from today. On server day 1 the third day ahead counts as 1
  // + 2 - 3 = 0 and begins contest 9; contest 10 begins at offset 5 and has only two days left in
  // the week.
  expect(bars(1)).toEqual([
    [9, 3, 2],
    [10, 2, 5],
  ]);
  // Here today counts as (14 - 3) % 12 = 11, the last day of contest 12; tomorrow gives 0 and the
  // turn starts again with 9.
  expect(bars(14)).toEqual([
    [12, 1, 0],
    [9, 3, 1],
    [10, 3, 4],
  ]);
});

test('at noon the one that is on shows, else the next one, and the first when the last is over', () => {
  const shown = (...rows: ScheduleRow[]) => {
    schedule(rows);
    return getDisplayActivity()?.id;
  };
  const early = row(1, at([0, 0], [13, 0]));
  const over = row(2, at([0, 0], [1, 0]));
  const late = row(3, at([19, 0], [20, 0]));
  // A single row is its own fallback, so the late one shows at noon although it has not begun. Row
  // 5 is passed over even while it is on.
  expect([shown(early, late), shown(over, late), shown(late), shown(row(5, at([0, 0], [24, 0])))]).toEqual([
    ...[1, 3, 3, undefined],
  ]);
});
