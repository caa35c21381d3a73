/*
 * Measures conditions against one player whose numbers are set by hand before each test. The hook
 * logs in on a fresh stage and then lays plain objects over the role, equipment, bag, guild and
 * activities, so that the rules read known values. The table of cases checks one condition at a
 * time through checkTask; the last test combines the ready-made MET and UNMET into lists.
 */
import { beforeEach, expect, it, test } from 'vitest';
import { playerData } from '../player-data';
import { CycleOperType } from '../public-def/counters';
import { TaskConditionType as Kind } from '../public-def/tasks';
import { MET, NOON, put, putTables, startStage, UNMET } from '../testing/stage';
import { setServerOpenTime } from '../utils/server-time';
import { type Condition, checkMultiTaskTwoCondition, checkMutilTask, checkTask } from './task-conditions';

const CLAIMED = -1;
let taskStatus: number;

beforeEach(() => {
  startStage().login();
  // Two full days before NOON makes today day 3, as the day of opening counts as day 1.
  setServerOpenTime(NOON - 2 * 86_400);
  taskStatus = 0;
  const progress: Record<number, number> = { [Kind.value_stagePass]: 10_005, [Kind.total_wing_cost]: 7 };
  put({
    role: {
      _roleData: { level: 30, roleType: 4 },
      getTaskConditions: (kind: number) => progress[kind] ?? 0,
      // Only key 5 has progress, so the case with key 6 fails if the key is ignored.
      getTask2Status: (kind: number, key: number) => (kind === Kind.other_has_skill && key === 5 ? 2 : 0),
      getMainTask: () => ({ taskid: 8 }),
      // Read at the time of the call, so a test can still change taskStatus after the hook has
      // run.
      getTaskStatus: () => taskStatus,
    },
    equip: { getEquipSlot1: () => [1, 3, 4].map(quality => ({ quality })) },
    bag: { getAmount: (itemId: number) => (itemId === 1003 ? 40 : 0) },
    guild: { guilddata: { level: 3 } },
    activityData: { activityMap: new Map([[77, {}]]) },
  });
  putTables({ sysHero: { findByIdList: () => ({ stage: 2 }) } });
  // 90 seconds are 1.5 minutes; the rule divides by 60 without rounding.
  playerData.cycle.updateData(CycleOperType.Day0_onlineSec, 90);
});

// cur and need belong to the unmet condition. Of the worn qualities 1, 3 and 4, two reach 3 but
// only one reaches 4, hence 1 of 2. Main line and career need more than the target, so 8 of 8 and
// 2 of 2 are still unmet.
it.each<[string, met: Condition, unmet: Condition, cur: number, need: number]>([
  ['stage', [Kind.value_stagePass, 10_005], [Kind.value_stagePass, 10_006], 10_005, 10_006],
  ['day of the server', [Kind.system_open_day, 3], [Kind.system_open_day, 4], 3, 4],
  ['level', [Kind.value_playerLevel, 30], [Kind.value_playerLevel, 31], 30, 31],
  [
    'main line, which must be past the task',
    [Kind.value_mainlineTask, 7],
    [Kind.value_mainlineTask, 8],
    8,
    8,
  ],
  ['worn pieces of a quality', [Kind.system_equipDress, 3, 2], [Kind.system_equipDress, 4, 2], 1, 2],
  ['progress by key', [Kind.other_has_skill, 5, 2], [Kind.other_has_skill, 6, 2], 0, 2],
  ['career, which must be past the stage', [Kind.value_roleStage, 1], [Kind.value_roleStage, 2], 2, 2],
  ['owned items', [Kind.other_fundExp, 1003, 40], [Kind.other_fundExp, 1003, 41], 40, 41],
  ['guild', [Kind.value_guildLevel, 3], [Kind.value_guildLevel, 4], 3, 4],
  ['activity', [Kind.value_activity_active, 77], [Kind.value_activity_active, 78], 0, 1],
  ['minutes online, with fractions', [Kind.system_onlineMinute, 1.5], [Kind.system_onlineMinute, 2], 1.5, 2],
  ['any other progress', [Kind.total_wing_cost, 0, 7], [Kind.total_wing_cost, 0, 8], 7, 8],
  ['nothing', MET, [], 0, 0],
])('%s', (_, met, unmet, cur, need) => {
  expect(checkTask(met).finish).toBe(true);
  expect(checkTask(unmet)).toEqual({ finish: false, cur, need });
});

test('who has come to the end of the main line is past each of its tasks', () => {
  taskStatus = CLAIMED;
  // Task 8 is the current one and would be unmet while it runs; once claimed, the result is 0 of 0
  // and finished.
  expect(checkTask([Kind.value_mainlineTask, 8])).toEqual({ finish: true, cur: 0, need: 0 });
});

test('all of one list and one of the other must hold; empty lists do, and a single condition is one of one', () => {
  // UNMET is a bare list of numbers here, which conditionsOf wraps because its first element is a
  // number.
  expect([checkMutilTask(undefined), checkMutilTask(UNMET), checkMutilTask([MET, UNMET])]).toEqual([
    true,
    false,
    false,
  ]);
  expect(checkMultiTaskTwoCondition([], undefined)).toBe(true);
  expect(checkMultiTaskTwoCondition([MET], [UNMET, MET])).toBe(true);
  expect(checkMultiTaskTwoCondition([MET], UNMET)).toBe(false);
  expect(checkMultiTaskTwoCondition([UNMET], [])).toBe(false);
});
