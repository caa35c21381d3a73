/*
 * Checks stage titles, chapter lookups and difficulty ranges of the level tables. Each test builds
 * its own small table with a chosen number of chapters, the first ten on one reel and the rest on
 * the other.
 */
import { expect, test } from 'vitest';
import type { Configuration } from '#state/tables/configuration';
import type { ChapterRow } from './rows';
import { SysLevel } from './sys-level';

const levels = (chapters: number): SysLevel =>
  new SysLevel({
    lordLevelReelRef: [{ name: '草原' }, { name: '荒漠' }],
    lordLevelChapterRef: Array.from({ length: chapters }, (_, i) => ({
      id: i + 1,
      refId: i < 10 ? 1 : 2,
    })) as ChapterRow[],
    difficultyBonusRef: [
      { bonusInterval: [1, 10_000], name: '普通', desc: '' },
      { bonusInterval: [10_000, 30_000], name: '困难', desc: '' },
      { bonusInterval: [40_000, 50_000], name: '噩梦', desc: '' },
    ],
  } as Partial<Configuration> as Configuration);

// Stage 123 lies in chapter 13, so both remainders by ten are 3; for stage 100 both are 0 and are
// written as 10.
test.each([
  [10_001, '第1关 草原 1-1'],
  [10_010, '第10关 草原 1-10'],
  [10_011, '第11关 草原 2-1'],
  [10_100, '第100关 草原 10-10'],
  [10_123, '第123关 荒漠 3-3'],
])('stage %i is called %s', (stage, title) => {
  expect(levels(100).getStageTitle(stage)).toBe(title);
});

test('beyond the ends of the table stands the nearest chapter', () => {
  const table = levels(100);
  expect([-3, 0, 7, 101].map(id => table.getlordLevelChapterRef(id).id)).toEqual([1, 1, 7, 100]);
});

// With 100 chapters the window starts at 70 at the latest, so chapter 90 still gets 31 rows.
test.each([
  [100, 5, 1, 31],
  [100, 50, 35, 65],
  [100, 90, 70, 100],
  [3, 2, 1, 3],
])('of %i chapters those around %i are %i to %i', (chapters, chapter, first, last) => {
  const list = levels(chapters).getLestChapterList(chapter);
  expect([list[0]!.id, list.at(-1)!.id, list.length]).toEqual([first, last, last - first + 1]);
});

test('a difficulty holds both its ends', () => {
  const table = levels(1);
  // 10,000 belongs to two ranges and the earlier row wins; 35,000 falls into a gap.
  const names = [10_000, 30_000, 35_000, 50_000].map(bonus => table.getDifficultyBonusRef(bonus)?.name);
  expect(names).toEqual(['普通', '困难', undefined, '噩梦']);
});
