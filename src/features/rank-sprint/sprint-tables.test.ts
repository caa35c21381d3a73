/*
 * Checks the tables of sprints and the rules of rounds on a few rows made by hand, without a
 * server or a screen. `task` makes the rows, `tablesOf` builds the tables from them, and the tests
 * ask these directly or through `shownTasks` and `stateOf`. The first two tests share `rounds` and
 * only read it.
 */
import { expect, test } from 'vitest';
import type { Configuration } from '#state/tables/configuration';
import { TaskState } from '#state/task-progress';
import { shownTasks, stateOf } from './rounds';
import { type SprintRankRow, SprintTask, type SprintTaskRow } from './rows';
import { SysActivityRankPromote } from './sys-activity-rank-promote';

const { openRound, ordinary, welfare } = SprintTask;
const GROUP = 1003;

/**
 * Counts on through the whole file, so no two rows share an id. The tests take ids from the rows
 * instead of writing them down.
 */
let lastId = 0;
const task = (kind: number, condition = 0, type = GROUP): SprintTaskRow => {
  lastId++;
  return { id: lastId, type, task: kind, condition, rewards: [] };
};

/**
 * The cast lets a test name only the table it needs; the constructor takes an empty list for each
 * one left out.
 */
const tablesOf = (tables: Partial<Configuration>) => new SysActivityRankPromote(tables as Configuration);

/**
 * Two rounds, up to 10 and up to 30, each closed by a row that opens the next. The gift at index 4
 * belongs to neither.
 */
const rounds = [...[task(ordinary, 10), task(openRound), task(ordinary, 30), task(openRound)], task(welfare)];

test('a round takes what its last task asks for', () => {
  const tables = tablesOf({ activitySprintTaskRef: rounds });
  // Two closing rows bring the count from 1 to 3, and the look-up takes one off: 2 rounds.
  expect(tables.getTaskListByAid(GROUP)).toEqual([rounds.slice(0, 4), 2]);
  expect([tables.getTaskAllCost(GROUP), tables.getTaskListByAidForFuli(GROUP)]).toEqual([40, [rounds[4]]]);
  expect([tables.getTaskAllCost(7), tables.getTaskListByAid(7)]).toEqual([0, [[], 0]]);
  // One that opens at once takes what the group before ended with.
  const late = tablesOf({
    activitySprintTaskRef: [task(ordinary, 99, 1), task(openRound), task(ordinary, 5)],
  });
  expect(late.roundAddCost.get(GROUP)?.get(1)).toBe(99);
});

test('what one round has taken does not count in the next', () => {
  const tables = tablesOf({ activitySprintTaskRef: rounds });
  const [first, second, third, last, gift] = rounds.map(({ id }) => id);
  const { running: no, claimable: yes, claimed: had } = TaskState;
  // In round 2 the 10 of round 1 are gone: 39 leaves 29, short of 30, while 40 leaves just 30.
  // Round 3 is past the end, so the tasks of round 2 stay on show, all claimed.
  const cases: [round: number, condition: number, taskGets: number[], states: Record<number, TaskState>][] = [
    [1, 9, [], { [gift!]: yes, [first!]: no, [second!]: no }],
    [1, 10, [gift!], { [gift!]: had, [first!]: yes, [second!]: no }],
    [1, 10, [first!], { [gift!]: yes, [first!]: had, [second!]: yes }],
    [2, 39, [first!, second!], { [gift!]: yes, [third!]: no, [last!]: no }],
    [2, 40, [first!, second!], { [gift!]: yes, [third!]: yes, [last!]: no }],
    [3, 99, [first!, second!, third!, last!], { [gift!]: yes, [third!]: had, [last!]: had }],
  ];
  for (const [round, condition, taskGets, states] of cases) {
    const record = { round, condition, taskGets, giftTimes: {} };
    const shown = shownTasks(tables, GROUP, round).map(row => [row.id, stateOf(tables, row, record)]);
    // Equality of the whole object also proves that no task of another round is shown.
    expect(Object.fromEntries(shown)).toEqual(states);
  }
});

test('the award of a rank is that of the last band around it', () => {
  const award = (section: readonly [number, number]): SprintRankRow => ({
    type: GROUP,
    section,
    reward: [],
    text: '',
    condition: 0,
  });
  const awards = [award([1, 1]), award([2, 3]), award([4, -1]), award([6, 7])];
  const tables = tablesOf({ activitySprintRankAwardRef: awards });
  // 500 is found by the band without an end. 6 lies in the last two bands, and the later one wins.
  // `indexOf` compares identity, so the very row must come back.
  const found = [1, 3, 500, 6].map(rank => awards.indexOf(tables.getRankRewardByRank(GROUP, rank)!));
  expect(found).toEqual([0, 1, 2, 3]);
  expect([tables.getRankRewardByRank(9, 1), tables.getRankPromoteGift(9)]).toEqual([undefined, undefined]);
});
