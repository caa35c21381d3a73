import { beforeEach, expect, test } from 'vitest';
import type { ScheduleRow } from '#features/activities/rows';
import { NOON, putTables, startStage } from '#state/testing/stage';
import { getWeekDay } from '#state/utils';
import { setServerOpenTime } from '#state/utils/server-time';
import { contestBars, getDayActivity, getDisplayActivity, nextDays } from './week';

const DAY = 86_400;

beforeEach(() => void startStage());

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

const at = (open: [number, number], close: [number, number]) => ({ realTime: [open], closeTime: [close] });

/** A calendar with these rows, on a day of the server. */
function schedule(rows: ScheduleRow[], serverDay = 1): void {
  setServerOpenTime(NOON - (serverDay - 1) * DAY);
  putTables({
    sysActivity: {
      activityScheduleConfigs: rows,
      activityConfigs: new Map([[4_400_001, { serverOpenDay: 3 }]]),
    },
    sysFuncOpen: { hasScreen: (id: number) => id !== 7 },
  });
}

test('the week goes on with Monday', () => {
  expect(nextDays(3)).toEqual([3, 4, 5, 6, 7, 1, 2]);
});

test('a time of the day has the first activity that begins then and has its place in the game', () => {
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

test('contests take three days each, four of them in turn, from the third day on', () => {
  const contests = [9, 10, 11, 12].map(id => row(id, { type: 2, specialType: 3 }));
  const bars = (serverDay: number) => {
    schedule(contests, serverDay);
    return contestBars().map(({ row: { id }, days }) => [id, days.length, (days[0]! - getWeekDay() + 7) % 7]);
  };
  expect(bars(1)).toEqual([
    [9, 3, 2],
    [10, 2, 5],
  ]);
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
  expect([shown(early, late), shown(over, late), shown(late), shown(row(5, at([0, 0], [24, 0])))]).toEqual([
    ...[1, 3, 3, undefined],
  ]);
});
