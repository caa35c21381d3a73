/*
 * Checks how `SysMonster` adds level bands to a monster's row, what it does outside the bands, and
 * how it looks up camps, all on a small hand-made configuration.
 */
import { expect, it, vi } from 'vitest';
import type { Configuration } from '#state/tables/configuration';
import type { MonsterRow } from './monster-rows';
import { SysMonster } from './sys-monster';

const row = (fields: Partial<MonsterRow>): MonsterRow => ({
  id: 1,
  name: '哥布林',
  icon: '',
  modle: 'goblin',
  monsterType: 1,
  ...fields,
});

/**
 * Attack grows by 5,000 of 100,000, so 5% a level. Health has no `lv_hp` and stays at 1,000
 * through the band.
 */
const band = { growthType: 2, lvMin: 1, lvMax: 20, atk: 100, lv_atk: 5000, hp: 1000 };
const monsters = new SysMonster({
  monsterLevelRef: [band, { ...band, lvMin: 21, lvMax: 40, atk: 300 }],
  monsterCampRef: { 7: { Monstercamp: [[1, 5, 3]] } },
} as Partial<Configuration> as Configuration);

// Level 10 is nine steps above the band's first level: 100 × 1.05⁹ is 155.13, and the final attack
// is rounded down to 155. Level 21 opens the second band, so nothing has grown yet.
it.each([
  [1, 100],
  [10, Math.floor(100 * 1.05 ** 9)],
  [21, 300],
])('a monster of level %i has the attack %i', (level, attack) => {
  expect(monsters.getMonsterAttr(row({ growthType: 2 }), level).fin_atk).toBe(attack);
});

it('adds the level to the row, which rides along', () => {
  const attr = monsters.getMonsterAttr(row({ growthType: 2, hp: 500 }), 3);
  expect(attr).toMatchObject({ hp: 1500, fin_hp: 1500, name: '哥布林', modle: 'goblin' });
  // Without a growth type the level adds nothing.
  expect(monsters.getMonsterAttr(row({ hp: 500 }), 30).fin_hp).toBe(500);
});

// Growth still counts from level 21 of the last band: 20 steps up for 41, and 21 steps down for 0,
// which makes the attack smaller than 300.
it.each([41, 0])('takes the last band for level %i, and says so', level => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(monsters.findLevelData(2, level).atk).toBeCloseTo(300 * 1.05 ** (level - 21));
  expect(error.mock.calls).toEqual([[expect.stringContaining('表格配置错误:monsterLevelRef:'), 2, level]]);
  error.mockRestore();
});

it('knows which monsters come together', () => {
  expect(monsters.findCampById(7)).toEqual({ Monstercamp: [[1, 5, 3]] });
  expect(monsters.findCampById(8)).toEqual({ Monstercamp: undefined });
});
