/*
 * Tests the opening rules and look-ups of `SysActivity`, and the functions that deal with hours of
 * the day. The accessors are built from just the rows a test needs, since a table that isn't given
 * counts as empty. `beforeEach` resets the stage and sets the server's opening so that `NOON`
 * falls on its third day, from which the cases with `serverOpenDay` are reckoned.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { calendarTime } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import type { Configuration } from '#state/tables/configuration';
import { MET, NOON, put, startStage, UNMET } from '#state/testing/stage';
import { setServerOpenTime } from '#state/utils/server-time';
import type { ActivityRow } from './rows';
import { checkActivityScheduleTime, checkInTimePart, getAcitivtyScheduleTime } from './schedule';
import { SysActivity } from './sys-activity';

const DAY = 86_400;
const TODAY = 3;

beforeEach(() => {
  startStage();
  // The day of opening counts as day 1, so for the third day the server opened two days, or
  // 172,800 seconds, before `NOON`.
  setServerOpenTime(NOON - (TODAY - 1) * DAY);
});

const accessor = (tables: object) => new SysActivity(tables as Configuration);
/**
 * The group values 7 and 8 and the kind 4 are what the look-up by group searches for. Without
 * times in `row` the activity has no bounds.
 */
const withRow = (row: Partial<ActivityRow>) =>
  accessor({ ActivityCommon: [{ id: 1, clientData: [7, 8], modelId: 4, serverOpenDay: 1, ...row }] });

// `TODAY + 1` bars the ordinary way, so those cases open only by `openConditions` or by a
// `startTimeType` of 2, which outweighs even an unmet condition. A bare condition has to work like
// a list of one.
test.each<[string, Partial<ActivityRow>, boolean]>([
  ['from its day on', { serverOpenDay: TODAY }, true],
  ['not before', { serverOpenDay: TODAY + 1 }, false],
  ['with all conditions', { openCondition: [MET, MET] }, true],
  ['not with some of them', { openCondition: [MET, UNMET] }, false],
  ['with a single one in place of a list', { openCondition: MET }, true],
  ['not without it', { openCondition: UNMET }, false],
  ['earlier by a single other one', { serverOpenDay: TODAY + 1, openConditions: MET }, true],
  ['earlier by any of the others', { serverOpenDay: TODAY + 1, openConditions: [UNMET, MET] }, true],
  ['in any case', { serverOpenDay: TODAY + 1, openCondition: [UNMET], startTimeType: 2 }, true],
])('an activity opens %s', (_when, row, isOpen) => {
  expect(withRow(row).checkActivityCondition(1)).toBe(isOpen);
});

test('an activity is on from the first second to before the last', () => {
  // Turns an offset from `NOON` into the calendar parts in which the tables give their times.
  const at = (seconds: number) => {
    const { year, month, day, hour, minute, second } = calendarTime(NOON + seconds);
    return [year, month, day, hour, minute, second] as const;
  };
  const isOn = (from: number, to: number) =>
    withRow({ startTime: at(from), endTime: at(to) }).checkActivityOpenStatus(1);
  // At `NOON` the span from 0 to 1 has just begun, that from 1 to 2 is still to come, and that
  // from -1 to 0 is over, as the end doesn't belong to it.
  expect([isOn(0, 1), isOn(1, 2), isOn(-1, 0)]).toEqual([true, false, false]);
  expect(withRow({}).checkActivityOpenStatus(1)).toBe(true);
});

describe('look-ups', () => {
  it('finds the activity of a kind that runs for a group', () => {
    put({ activityData: { activityTimeMap: new Map([[1, NOON]]) } });
    const found = (group: number, kind: number) => withRow({}).getActCommonVoByClientId(group, kind)?.id;
    expect([found(8, 4), found(9, 4), found(8, 5)]).toEqual([1, undefined, undefined]);
    // The row is still in the table, but without a time the activity no longer counts as running.
    playerData.activityData.activityTimeMap.clear();
    expect(found(8, 4)).toBeUndefined();
  });

  it('knows what a rebate still owes, for one day and in all', () => {
    // `id` is the group of the step, and `index` is what the lists of taken steps hold.
    const step = (id: number, index: number, condition: number) => ({ id, index, condition });
    const sys = accessor({
      ActivityCommon: [{ id: 1, clientData: [7, 8] }],
      everydayExpense: [step(7, 1, 10), step(9, 2, 0)],
      sevenExpense: [step(8, 3, 100)],
    });
    // The values come in the order red, total, day. The step of group 9 costs nothing but isn't
    // among 7 and 8, so it would light the daily dot at once if foreign groups were counted.
    const owes = (gapday: number, taskday: number[], recharge: number, taskrecharge: number[]) =>
      Object.values(sys.checkActvitiyConsumeRedPoint({ gapday, taskday, recharge, taskrecharge }, 1));
    expect(owes(9, [], 99, [])).toEqual([false, false, false]);
    expect(owes(10, [], 99, [])).toEqual([true, false, true]);
    expect(owes(10, [1], 100, [])).toEqual([true, true, false]);
    expect(owes(10, [1], 100, [3])).toEqual([false, false, false]);
  });

  it('joins payments by their ranges, and falls back to the usual ranking', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    const sys = accessor({
      continuousExpense: [
        { group: [1, 7], day: 1 },
        { group: [8, 14], day: 1 },
        { group: [1, 7], day: 2 },
      ],
      rankingMaxRef: [{ id: 101 }, { id: 102 }],
    });
    // Both bounds belong to a range: 1 and 7 find the two rows of the first, 8 the single row of
    // the second, and 15 lies outside both.
    expect([1, 7, 8, 15].map(day => sys.findContinuousPayCfg(day)?.length)).toEqual([2, 2, 1, undefined]);
    expect([sys.getSysRankConf(102)?.id, sys.getSysRankConf(5)?.id]).toEqual([102, 101]);
    // Only the unknown id 5 is reported; 102 has a row of its own.
    expect(error).toHaveBeenCalledTimes(1);
  });
});

test('hours of the day: the present ones, else the last; without any it is on all day', () => {
  const row = (...hours: [number, number][]) => ({
    realTime: hours.map(([from]) => [from, 0] as const),
    closeTime: hours.map(([, to]) => [to, 0] as const),
  });
  const opens = (...hours: [number, number][]) =>
    (getAcitivtyScheduleTime(row(...hours)).openTime - NOON) / 3600;
  // In hours from noon, 10:00 is -2 and 20:00 is 8. The part from 10 to 13 is present, whereas the
  // one from 10 to 12 ends at noon, so the last part is taken.
  expect([opens([10, 13], [20, 21]), opens([10, 12], [20, 21])]).toEqual([-2, 8]);
  expect([row([12, 13]), row([11, 12]), {}].map(checkActivityScheduleTime)).toEqual([true, false, true]);
  const isIn = (hour: number, minute: number) => checkInTimePart({ hour, minute }, [9, 30], [11, 0]);
  // 10:00 shows that hour and minute are compared together, since its 0 minutes are fewer than the
  // 30 of the start.
  expect([isIn(9, 29), isIn(9, 30), isIn(10, 0), isIn(11, 0)]).toEqual([false, true, true, false]);
});
