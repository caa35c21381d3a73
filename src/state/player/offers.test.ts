/*
 * Tests when offers light their red points. Each test starts on a fresh, logged-in stage with the
 * same small tables, then puts the player's state and, where days count, the server's opening
 * time. Times are set back from `NOON` by whole days.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { MET, NOON, put, putTables, startStage, UNMET } from '../testing/stage';
import { setServerOpenTime } from '../utils/server-time';
import {
  checkFirstRechargeRed,
  checkFunctionPreviewRed,
  checkGrowthPathRedPoint,
  getDailyDealRed,
} from './offers';

const DAY = 86_400;

beforeEach(() => {
  startStage().login();
  // Indexed by day minus one: day 1 asks nothing, day 2 is met, day 3 is not.
  const conditions: number[][][] = [[], [MET], [UNMET]];
  putTables({
    sysShop: {
      shopConRef: { firstRechargeCondition1: conditions },
      // Only shop row 70 costs nothing, so of the cargo 60 and 70 just the second can light the
      // daily deal.
      findByIdShopRef: (id: number) => ({ amount: id === 70 ? 0 : 6, quotaNumber: 1 }),
    },
    sysOpenActivity: {
      dayToActivityTask: new Map([
        [1, [{ taskId: 11 }]],
        [8, [{ taskId: 18 }]],
        [9, [{ taskId: 19 }]],
      ]),
      dayToFreeActivityGiftRef: new Map([[8, [{ id: 28 }]]]),
    },
    sysDailyRecharge: { dailyRechargeConf: [{ day: [1, 3], cargo: [60, 70] }] },
  });
});

// On the third day two days have passed, which is enough for reward 3; its unmet condition alone
// keeps the point dark.
it.each([
  ['no offer', undefined, false],
  ['not bought', [10001, NOON, 0], false],
  ['bought today', [10001, NOON, 1], true],
  ['bought today, first day claimed', [10001, NOON, 1, 1], false],
  ['the next day', [10001, NOON - DAY, 1, 1], true],
  ['the third day, whose condition is open', [10001, NOON - 2 * DAY, 1, 1, 2], false],
  ['all claimed', [10001, NOON - 9 * DAY, 1, 1, 2, 3], false],
])('first charge: %s', (_, shouchong, isRed) => {
  put({ role: { _roleData: { shouchong } } });
  expect(checkFirstRechargeRed()).toBe(isRed);
});

describe('growth path', () => {
  // Columns after the name: server day, tasks, gifts taken, expected flags. On day 8 the week
  // starts at 8, so task 11 of day 1 no longer counts.
  it.each([
    ['a task of the first week, in the first', 2, { 11: 1 }, {}, true, false],
    ['the same in the second', 8, { 11: 1 }, { 28: 1 }, false, false],
    ['a task and a gift of today', 8, { 18: 1 }, {}, true, true],
    ['a task of tomorrow', 8, { 19: 1 }, { 28: 1 }, false, false],
    ['after its end', 15, { 18: 1 }, {}, false, false],
  ])('%s', (_, day, tasks, gifts, kaifuFlag, giftFlag) => {
    setServerOpenTime(NOON - (day - 1) * DAY);
    put({ chongchiGiftPack: tasks, kaifuGiftPack: gifts });
    expect(checkGrowthPathRedPoint()).toEqual({ kaifuFlag, giftFlag });
  });
});

// The second number belongs to free cargo 70. In `[0, 1]` the first is still 0, but cargo 60 has a
// price and lights nothing.
it.each([
  ['not yet asked for', 1, null, false],
  ['a free cargo waits', 1, [0, 0], true],
  ['it is taken', 1, [0, 1], false],
  ['no deal today', 4, [0, 0], false],
])('daily deal: %s', (_, day, info, isRed) => {
  setServerOpenTime(NOON - (day - 1) * DAY);
  put({ dailyDealInfo: info });
  expect(getDailyDealRed()).toBe(isRed);
});

it('marks the preview while one can be claimed', () => {
  // Entry 4 stays unmet, so claiming 3 leaves nothing to mark.
  const preview = (Id: number, condition: number[]) => [Id, { Id, eventConfig: [condition] }] as const;
  putTables({
    sysActivity: { activityFunctionPreviewConfigs: new Map([preview(3, MET), preview(4, UNMET)]) },
  });
  expect(checkFunctionPreviewRed()).toBe(true);
  put({ systemForecast: '1,3' });
  expect(checkFunctionPreviewRed()).toBe(false);
});
