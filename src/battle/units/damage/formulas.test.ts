/*
 * Checks with worked numbers the formulas and rolls of `AttrUtil`, the adding up of attributes and
 * the generator behind the draws. No unit or field is needed: a case makes two attribute records
 * with `attr` and, where something is drawn, a seeded `RandomX`. An expected number therefore
 * depends only on the fields that a case names and on the seed.
 */
import { describe, expect, it, test } from 'vitest';
import { sysData } from '#state/sys-data';
import { AttrUtil } from './attr-util';
import { type FightAttr, getInitAttr } from './fight-attr';
import { RandomX } from './random-x';

/**
 * Builds a new record on each call, as `converMapToAttr` writes into the one it is given.
 */
const attr = (fields: Partial<FightAttr> = {}): FightAttr => ({ ...getInitAttr(), ...fields });
/**
 * The formulas need no more of a field than its `random`. Each call starts from its own seed, so
 * cases do not disturb each other's draws.
 */
const dice = (seed = 0) => ({ random: new RandomX(seed) });

test('the same seed gives the same draws, both ends included', () => {
  const draws = (seed: number) => {
    const random = new RandomX(seed);
    return Array.from({ length: 2000 }, () => random.seedRandom(1, 6));
  };
  // A seed far above the modulus still works exactly: 9301 * 4,000,000,000 is about 3.7e13, well
  // below 2^53.
  expect(draws(4_000_000_000)).toEqual(draws(4_000_000_000));
  expect(draws(1)).not.toEqual(draws(2));
  expect([...new Set(draws(7))].sort()).toEqual([1, 2, 3, 4, 5, 6]);
  // By hand: (9301 * 7 + 49297) mod 233280 = 114404.
  expect(new RandomX(7).seedRandom(0, 100_000)).toBe(Math.floor((114_404 / 233_280) * 100_001));
});

describe('damage', () => {
  const { calDamage, calDamagePG, calDamageLJ, calDamageFJ, calCriDamage, calCriDamage1 } = AttrUtil;

  // A row holds the formula, the fields of attacker and defender, and the damage from an attack of
  // 1000. All damage: 1000 * (1 + 0.5 - 0.2) = 1300. Between players: 1000 * 1.5 / 3 = 500. Second
  // blow: 1000 * 0.6 * (1 - 0.5) = 300.
  it.each<[string, typeof calDamage, Partial<FightAttr>, Partial<FightAttr>, number]>([
    ['is attack less defence', calDamage, {}, { fin_def: 300 }, 700],
    ['grows and shrinks with all damage', calDamage, { all_inc: 50_000 }, { all_avo: 20_000 }, 1300],
    ['is nothing against full resistance', calDamage, {}, { all_avo: 100_000 }, 0],
    ['is divided between players', calDamage, { PVPrectify: 3, pvp_add_atk: 50_000 }, {}, 500],
    ['counts those bonuses between players alone', calDamage, { pvp_add_atk: 50_000 }, {}, 1000],
    ['of a weapon is whole without a coefficient', calDamagePG, {}, { nomal_avo: 25_000 }, 750],
    ['of a second blow needs one', calDamageLJ, {}, {}, 0],
    ['of a second blow follows it', calDamageLJ, { combo_coe: 60_000 }, { combo_avo: 50_000 }, 300],
    ['of a strike back follows it', calDamageFJ, { counter_coe: 60_000 }, {}, 600],
    ['of a critical hit has a bonus', calCriDamage, { crd: 80_000 }, { crd_avo: 30_000 }, 1500],
    ['of a critical skill has its own', calCriDamage1, { crd: 80_000, skill_crd: 20_000 }, {}, 1200],
    ['never falls below a plain hit', calCriDamage, {}, { crd_avo: 30_000 }, 1000],
  ])('%s', (_what, formula, attacker, defender, damage) => {
    expect(formula(attr({ fin_atk: 1000, ...attacker }), attr(defender), 1, 1, dice())).toBe(damage);
  });

  // Attack less defence is 10 here, and the result lies between 10 and 20, which is 1 to 2 % of
  // the attack of 1000. The second formula yields 0 for want of a coefficient, yet it must move
  // the seed, or all later draws of a fight would shift.
  it('of a weak attack is 1 to 2 % of it and costs a draw, even when it comes to nothing', () => {
    const field = dice(3);
    const weak = calDamage(attr({ fin_atk: 1000 }), attr({ fin_def: 990 }), 1, 1, field);
    expect(weak).toBeGreaterThanOrEqual(10);
    expect(weak).toBeLessThanOrEqual(20);
    const { seed } = field.random;
    expect(calDamageLJ(attr({ fin_atk: 1000 }), attr({ fin_def: 990 }), 1, 1, field)).toBe(0);
    expect(field.random.seed).not.toBe(seed);
    expect(calDamage(null, attr(), 1, 1, field)).toBe(0);
  });

  it('can be kept between shares of the attack', () => {
    const keep = (damage: number, fields = {}) =>
      AttrUtil.checkHpPercentDamage(attr({ fin_atk: 100, ...fields }), damage);
    // With an attack of 100 the damage is held between 300 and 2000, and a `PVPrectify` of 2
    // halves the upper end to 1000.
    expect([keep(1), keep(500), keep(9999), keep(9999, { PVPrectify: 2 })]).toEqual([300, 500, 2000, 1000]);
    expect(AttrUtil.checkHpPercentDamage(attr({ fin_atk: 100 }), 50, 100_000, 200_000)).toBe(200);
  });
});

describe('rolls', () => {
  const { isTha, isStun, isDoubleHit, isSuccess } = AttrUtil;
  /** How often in a thousand, and whether the dice were thrown. */
  const tries = (roll: (random: RandomX) => boolean) => {
    const random = new RandomX(1);
    const wins = Array.from({ length: 1000 }, () => roll(random)).filter(Boolean).length;
    // Rounds to steps of 5 %, so that 175 to 224 wins all count as 20. The generator passes
    // through all its 233,280 states before it repeats, so after 1000 draws or fewer a seed of 1
    // means that nothing was drawn.
    return [Math.round(wins / 50) * 5, random.seed !== 1];
  };

  // The last column matters as much as the chance: sure and hopeless rolls still use a draw, while
  // a resisted stun uses none.
  it.each<[string, (random: RandomX) => boolean, number, boolean]>([
    ['a sure chance', random => isSuccess(random, 100_000), 100, true],
    ['no chance', random => isSuccess(random, -1), 0, true],
    ['hit against equal dodge', random => isTha(random, attr({ tha: 7 }), attr({ doe: 7 })), 100, true],
    ['hit against any dodge', random => isTha(random, attr(), attr({ doe: 999_999 })), 20, true],
    ['a stun that is resisted', random => isStun(random, attr({ stun: 5 }), attr({ stun_avo: 6 })), 0, false],
    [
      'a double hit that is resisted',
      random => isDoubleHit(random, attr(), attr({ ignore_beat: 9 })),
      0,
      true,
    ],
  ])('%s', (_what, roll, percent, isThrown) => expect(tries(roll)).toEqual([percent, isThrown]));

  it('fail without dice', () => expect(isSuccess(null, 100_000)).toBe(false));
});

test('attributes add up by their ids and names', () => {
  const record = attr();
  // Id 1 is `atk` and 47 is `fin_atk`; 55 and 99 have no name and must leave no trace.
  AttrUtil.converMapToAttr(record, { 1: 5, 55: 9, 99: 9, 47: 3 });
  expect(record).toEqual(attr({ atk: 5, fin_atk: 3 }));
  const sum = AttrUtil.sumAttr(
    getInitAttr(),
    { hp: 500, name: '哥布林', skill: [1] },
    { hp: 1000, name: 'x' },
  );
  expect(sum).toMatchObject({ hp: 1500, name: '哥布林', skill: [1] });
  expect(AttrUtil.sumAttr()).toBeUndefined();
});

test('careers attack as fast as their speed, within limits', () => {
  // Writes into the shared `sysData`, where it stays for whatever runs later in this module.
  Object.assign(sysData, { sysEquip: { attrConfigRef: { attackSpeed: 2 } } });
  const speed = (fields: Partial<FightAttr>) => AttrUtil.getAtkSpeed(attr(fields));
  const mage = { roleCareerRfid: 2 };
  // The first speed lies within the limits, the second stops at 3.64 and the third at 0.5. Without
  // a career the speed is 1, however high `fin_spd` is.
  expect([
    speed({ ...mage, fin_spd: 300_000 }),
    speed({ ...mage, fin_spd: 1_000_000 }),
    speed(mage),
    speed({ fin_spd: 1_000_000 }),
  ]).toEqual([1.5, 3.64, 0.5, 1]);
});
