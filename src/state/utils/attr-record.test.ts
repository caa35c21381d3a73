/*
 * Checks how attribute entries are merged, summed into a record and turned into final values, with
 * small literal inputs.
 */
import { expect, it } from 'vitest';
import { type AttrRecord, calAttr, getInitAttr, mergeStatsData, StatsDataToAttr } from './attr-record';

it('merges entries of one attribute and leaves the rows they came from', () => {
  const row = [{ id: 1, num: 5 }, null, { id: 9, num: 1 }];
  const merged = mergeStatsData(row, [{ id: 1, num: 2 }, undefined, { id: 3, num: 4 }]);
  expect(merged).toEqual([
    { id: 1, num: 7 },
    { id: 9, num: 1 },
    { id: 3, num: 4 },
  ]);
  // Merging sums into copies; adding to the row's own entry would leave 7 here.
  expect(row[0]).toEqual({ id: 1, num: 5 });
});

it('adds each attribute to its field, without final values and bonuses for summons', () => {
  const added = StatsDataToAttr([
    ...Array.from({ length: 64 }, (_, id) => ({ id, num: 1 })),
    null,
    { id: 1, num: 4 },
  ]);
  // Only fields that received something remain, so `atk` counts once though id 1 comes twice, 1 +
  // 4.
  const fields = Object.entries(added).filter(([, value]) => value !== 0);
  expect(added.atk).toBe(5);
  expect(fields).toHaveLength(55);
  expect(added).toMatchObject({
    stun_time: 1,
    spd_mv_bonus1: 1,
    pvp_add_atk: 1,
    pvp_avo_atk: 1,
    ignore_beat: 1,
  });
  expect(StatsDataToAttr([46, 47, 48, 49, 55, 59, 60, 99].map(id => ({ id, num: 5 })))).toEqual(
    getInitAttr(),
  );
});

it('counts nothing for what a record lacks', () => {
  // The two bonuses multiply: 1000 × 1.5 = 1500, then × 1.2 = 1800; added together they would give
  // 1700.
  const sparse = { hp: 1000, hp_bonus: 50_000, hp_bonus1: 20_000, atk: 70 } as AttrRecord;
  calAttr(sparse);
  expect(sparse).toMatchObject({ fin_hp: 1800, fin_atk: 70, fin_def: 0, fin_spd: 0 });
});
