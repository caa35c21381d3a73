/*
 * Checks the growth path without its screens: the lookups by day built from the tables, the state
 * that task news leaves in the player data, and the dots and entrances that follow from the
 * server's day. Cases that need a player log in first and then put their own small tables, records
 * or opening time in place.
 */
import { expect, it } from 'vitest';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import type { Configuration } from '#state/tables/configuration';
import { isEntranceShown } from '#state/testing/entrance';
import { NOON, put, putTables, startStage } from '#state/testing/stage';
import { setServerOpenTime } from '#state/utils/server-time';
import { noteTasks } from './progress';
import { SysOpenActivity } from './sys-open-activity';
import { checkGrowthPathRedPoint } from './week';

const DAY = 86_400;

it('keeps tasks and gifts by their days', () => {
  const gift = (id: number, type: number, price: number) => ({ id, type, cost: [1, price] });
  const growth = new SysOpenActivity({
    OpenactivityTaskRef: [
      { taskId: 1, type: 1 },
      { taskId: 2, type: 14 },
    ],
    activityGiftRef: [gift(1, 1, 6), gift(2, 1, 0), gift(3, 2, 0)],
  } as unknown as Configuration);
  // The last day is the highest `type` among the tasks, here 14, although only two days have a
  // task.
  expect([growth.totalDayNum, growth.totalTaskNum]).toEqual([14, 2]);
  expect(growth.getActivityGiftListByDay(1).map(({ id }) => id)).toEqual([2, 1]);
  expect(growth.dayToFreeActivityGiftRef.get(1)?.map(({ id }) => id)).toEqual([2]);
  // Without tasks the 0 passed to `Math.max` remains; otherwise the result would be -Infinity.
  expect(new SysOpenActivity({} as Configuration).totalDayNum).toBe(0);
});

it('takes what a task asks for from its own row, and from the common one what is missing there', () => {
  startStage().login();
  const rows = [{ taskId: 11, eventConfig: [103, 8], name: '角色达到8级' }, { taskId: 12 }];
  putTables({
    sysOpenActivity: { openActivityTaskRef: new Map(rows.map(row => [row.taskId, row])) },
    sysCodex: { findById: () => ({ eventConfig: [103, 20], name: '角色达到20级' }) },
  });
  // Task 11 needs 8 by its own row, so it is done. Task 12 falls back to the common 20 and keeps
  // running: it gets progress but no state. Task 13 has no row on the path and is dropped.
  noteTasks({ 11: 8, 12: 8, 13: 8 });
  expect([playerData.chongchiGiftPack, playerData.taskProgress]).toEqual([{ 11: 1 }, { 11: 8, 12: 8 }]);
});

it.each([
  ['a task of the first week, in the first', 2, { 11: 1 }, {}, true, false],
  ['the same in the second', 8, { 11: 1 }, { 28: 1 }, false, false],
  ['a task and a gift of today', 8, { 18: 1 }, {}, true, true],
  ['a task of tomorrow', 8, { 19: 1 }, { 28: 1 }, false, false],
  ['after its end', 15, { 18: 1 }, {}, false, false],
])('its dots: %s', (_, day, tasks, gifts, kaifuFlag, giftFlag) => {
  startStage().login();
  putTables({
    sysOpenActivity: {
      dayToActivityTask: new Map([1, 8, 9].map(day => [day, [{ taskId: day + 10 }]])),
      dayToFreeActivityGiftRef: new Map([[8, [{ id: 28 }]]]),
    },
  });
  // The opening day itself is day 1, so day 8 means an opening seven days ago.
  setServerOpenTime(NOON - (day - 1) * DAY);
  put({ chongchiGiftPack: tasks, kaifuGiftPack: gifts });
  // On day 8 the week starts anew, so only day 8 is looked at: neither task 11 of day 1 nor task
  // 19 of day 9 lights a dot.
  expect(checkGrowthPathRedPoint()).toEqual({ kaifuFlag, giftFlag });
});

it.each([
  [14, true],
  [15, false],
])('its entrances are there for two weeks: day %i', (day, isShown) => {
  startStage().login();
  setServerOpenTime(NOON - (day - 1) * DAY);
  for (const id of [Functions.GROWTH_PATH, Functions.GROWTH_GIFTS]) expect(isEntranceShown(id)).toBe(isShown);
});
