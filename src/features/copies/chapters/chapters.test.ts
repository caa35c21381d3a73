/*
 * Checks which row findNearIndex picks and how many levels are left to it. Both copies get the
 * same rows at levels 10, 20 and 30, so a difference between them comes from the class alone.
 */
import { beforeEach, expect, it } from 'vitest';
import { Node } from '#engine/node';
import { put, putTables, startStage } from '#state/testing/stage';
import { SysCopy } from '../sys-copy';
import { CopyChapterLayerTips, PataLayerTips } from './pata-layer-tips';

const row = (copyId: number, level: number, isShow: number) => ({
  copyId: copyId as 3,
  index: level / 10,
  level,
  isShow,
  monsterAtk: [[1006, level]] as const,
});

beforeEach(() => {
  startStage();
  const copyChapterRewardRef = [3, 101].flatMap(id => [row(id, 10, 0), row(id, 20, 1), row(id, 30, 1)]);
  putTables({ sysCopy: new SysCopy({ copyChapterRewardRef }) });
});

// With 4 cleared, the tower takes row 0, which is 10 - 4 = 6 levels on. The copy passes over that
// row, whose isShow is 0, and takes row 1 at 20 - 4 = 16. A level just cleared no longer counts.
it.each([
  ['tower', PataLayerTips, 4, [0, 6]],
  ['tower, after a milestone', PataLayerTips, 10, [1, 10]],
  ['copy, where only some are pointed out', CopyChapterLayerTips, 4, [1, 16]],
  ['copy, all cleared', CopyChapterLayerTips, 30, undefined],
] as const)('finds the next great reward: %s', (_, type, cleared, found) => {
  put({ role: { _roleData: { copyLevel: { 3: cleared, 101: cleared } } } });
  const shown = { propItem: undefined, richText: undefined } as unknown as Partial<PataLayerTips>;
  expect(new Node().addComponent<PataLayerTips>(type, shown).findNearIndex()).toEqual(found);
});
