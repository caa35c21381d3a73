/*
 * Builds SysCodex from small tables and checks its lookups: handbook levels, catalogue entries and
 * chains of achievements. The helper fills in an empty taskRef because the constructor maps over
 * it without a default, while the handbook tables may be left out.
 */
import { expect, test } from 'vitest';
import { TaskType } from '#state/public-def/tasks';
import type { Configuration } from '#state/tables/configuration';
import { SysCodex } from './sys-codex';

const codex = (tables: Partial<Record<string, object[]>>) =>
  new SysCodex({ taskRef: [], ...tables } as unknown as Configuration);

test('levels of an entry are found exactly, and -1 stands for the last row', () => {
  const sys = codex({
    roleHandbookRef: [
      { id: 7, level: 0 },
      { id: 7, level: 3 },
      { id: 7, level: 1 },
    ],
  });
  // Rows keep the order of the table, so -1 yields level 1, the last row, though the highest level
  // is 3.
  expect([0, 1, 2, 3, -1].map(level => sys.getCodexData(7, level)?.level)).toEqual([0, 1, undefined, 3, 1]);
  expect([sys.getMaxLV(7), sys.getMaxLV(8), sys.getCodexDataList(8)]).toEqual([3, 0, []]);
});

test('an entry of several series is listed once; series are texts that hold a number', () => {
  const allRef = [
    { id: 7, type: 3, group: '1' },
    { id: 8, type: 3, group: '3' },
    { id: 7, type: 3, group: '3' },
    { id: 9, type: 4, group: '3' },
  ];
  const sys = codex({ HandbookAllRef: allRef });
  expect(sys.getCodexidList(3)).toEqual([7, 8]);
  expect(sys.getHandbookGroupRef(3, 3)).toEqual([allRef[1], allRef[2]]);
});

test('a chain runs through tasks of other kinds and ends where its next one is missing', () => {
  const task = (taskid: number, nextId: number, type: number = TaskType.achievement) => ({
    taskid,
    type,
    nextId,
    eventConfig: [301, 1],
  });
  const sys = codex({ taskRef: [task(1, 2), task(2, 3, TaskType.title), task(3, 99), task(4, 0)] });
  const ids = (taskId: number) => sys.getAchievementTaskChain(taskId).map(({ taskid }) => taskid);
  // 1 leads to 2, found by id despite its kind, then to 3, whose next id 99 has no row. 3 is
  // already placed by then, so it starts no chain of its own; 5 is in no chain.
  expect([ids(3), ids(4), ids(5)]).toEqual([[1, 2, 3], [4], []]);
  expect(sys.getAllConditionByTaskType(TaskType.title)).toEqual([301]);
  expect(sys.findById(1)?.rewards, 'a task without any').toEqual([]);
});
