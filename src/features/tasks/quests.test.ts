/*
 * Checks the order of tasks, the choice of one achievement per chain, and the reshaping of chest
 * rewards. The tests set statuses on the shared playerData, put rows into a new SysCodex where
 * they need a table, and read ids back. Within the chain test the steps build on each other, as
 * later statuses add to the earlier ones.
 */
import { beforeEach, expect, test } from 'vitest';
import { playerData } from '#state/player-data';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { startPlayer } from '#tests/player-stage';
import { currentAchievements, inOrder, questReds } from './quests';
import { SysCodex, type TaskRow } from './sys-codex';

const { alone_openBox, value_playerLevel } = TaskConditionType;

const row = (taskid: number, more: Partial<TaskRow> = {}): TaskRow => ({
  taskid,
  type: TaskType.achievement,
  name: `${taskid}`,
  eventConfig: [alone_openBox, 10],
  rewards: [[1006, 1]],
  ...more,
});

const use = (...taskRef: TaskRow[]) =>
  Object.assign(sysData, { sysCodex: new SysCodex({ taskRef } as unknown as Configuration) });
const ids = (rows: readonly TaskRow[]) => rows.map(({ taskid }) => taskid);

beforeEach(() => void startPlayer());

test('what can be claimed comes first, what has been claimed last, each in the order of the table', () => {
  // The target is 10: 3 and 5 have reached it, 2 has not, 4 has no status and counts as running,
  // and -1 marks 1 as claimed.
  playerData.role.setTaskStatus({ 1: -1, 2: 3, 3: 10, 5: 99 });
  expect(ids(inOrder([1, 2, 3, 4, 5].map(id => row(id))))).toEqual([3, 5, 2, 4, 1]);
});

test('a chain shows the last of its achievements that the server knows, unless its condition fails', () => {
  use(
    row(1, { nextId: 2 }),
    row(2, { nextId: 3 }),
    row(3, { condition: [[value_playerLevel, 20]] }),
    row(7, { nextId: 8 }),
    row(8),
    // Bites its own tail.
    row(9, { nextId: 9 }),
  );
  expect(ids(currentAchievements())).toEqual([1, 7, 9]);
  playerData.role.setTaskStatus({ 1: -1, 2: 10, 8: 0 });
  // 2 now stands in for 1 and 8 for 7; 2 is at 10 of 10, which lights the red point.
  expect([ids(currentAchievements()), questReds().questAchievement]).toEqual([[2, 8, 9], true]);
  playerData.role.setTaskStatus({ 2: -1, 3: 0 });
  // 3 now stands for its chain but needs level 20, so the whole chain is hidden instead of falling
  // back to 2.
  expect(ids(currentAchievements())).toEqual([8, 9]);
  playerData.role.setLv(20);
  expect(ids(currentAchievements())).toEqual([3, 8, 9]);
});

test('chests may name their reward without a list around it', () => {
  use(row(1, { type: TaskType.dailyActive, rewards: [1006, 30] as never }));
  expect(sysData.sysCodex.findById(1)?.rewards).toEqual([[1006, 30]]);
});
