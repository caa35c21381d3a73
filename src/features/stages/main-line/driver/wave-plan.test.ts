/*
 * Checks how planWave sizes a wave, strengthens its monsters and hands out drops. A helper fills
 * in a whole setting that a case overrides in part, with fixed numbers in place of chance.
 */
import { expect, test } from 'vitest';
import { planWave, type WaveSetting } from './wave-plan';

const wave = (setting: Partial<WaveSetting> = {}) =>
  planWave({
    stageId: 10_001,
    chapterId: 1,
    monsterCount: 10,
    monsterLv: 7,
    baseCampIndex: 0,
    isBossDue: false,
    candidates: [1001, 1002],
    dropCounts: {},
    carriersOf: () => undefined,
    // Not below 0.5, so no elite wave comes by chance before the boss; of two candidates it picks
    // index 1, which is 1002.
    random: () => 0.6,
    ...setting,
  });

// Health is monsterCount / size, at most 3: 10 / 4 gives 2.5, while 40 / 7 is cut to 3.
test.each<[string, Partial<WaveSetting>, size: number, health: number]>([
  ['the last stage of whole waves', { stageId: 10_100, baseCampIndex: 1 }, 10, 1],
  ['the first stage of smaller ones', { stageId: 10_101 }, 7, 10 / 7],
  ['a crowded stage', { stageId: 10_101, monsterCount: 40 }, 7, 3],
  ['an elite wave', { stageId: 10_101, baseCampIndex: 1 }, 2, 3],
  ['an elite wave of a later chapter', { stageId: 10_101, chapterId: 11, baseCampIndex: 3 }, 4, 2.5],
  ['a stage with few monsters', { stageId: 10_101, monsterCount: 3 }, 3, 1],
  ['a wave before the boss', { stageId: 10_101, isBossDue: true, baseCampIndex: 1 }, 7, 10 / 7],
  ['a chosen few before the boss', { stageId: 10_101, isBossDue: true, random: () => 0.4 }, 2, 3],
])('%s', (_, setting, size, health) => {
  const monsters = wave(setting);
  expect([monsters.length, monsters[0]!.hpb]).toEqual([size, health]);
});

test('what boxes held is carried by the first to come, who may be of another kind', () => {
  const dropCounts = { 3: 2 };
  const monsters = wave({ dropCounts, carriersOf: () => [1013] });
  expect(monsters.map(({ id, dropId }) => [id, dropId]).slice(0, 4)).toEqual([
    [1013, 3],
    [1013, 3],
    [1002, 1],
    [1002, 1],
  ]);
  // planWave takes drops off the object it was given: 2, then 1, then the key is deleted.
  expect([monsters.length, dropCounts]).toEqual([10, {}]);
});
