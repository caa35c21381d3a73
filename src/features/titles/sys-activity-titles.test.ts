/*
 * Checks the lookups of sysTitles, above all at their limits: the last title, a level beyond it
 * and a missing list of ids.
 */
import { beforeEach, expect, test } from 'vitest';
import { sysData } from '#state/sys-data';
import { startPlayer } from '#tests/player-stage';

beforeEach(() => void startPlayer());

test('titles by level, the next one beside each', () => {
  const { sysTitles } = sysData;
  const last = sysTitles.getTitleMaxLevel();
  const levels = (level: number) => sysTitles.getTitleByLevel(level).map(row => row?.level ?? null);
  expect([levels(1), levels(last), levels(last + 1)]).toEqual([[1, 2], [last, null], []]);
  expect([sysTitles.getTitleComfByLevel(2) > 0, sysTitles.getTitleComfByLevel(last + 1)]).toEqual([true, 0]);
});

test('tasks come in the order of their table', () => {
  // Id 1 is not among the title tasks and drops out; the other two come back in table order, not
  // as asked.
  const ids = sysData.sysTitles.getTaskByLevel([4013, 1, 4011]).map(({ taskid }) => taskid);
  expect(ids).toEqual([4011, 4013]);
  expect(sysData.sysTitles.getTaskByLevel(undefined)).toEqual([]);
});
