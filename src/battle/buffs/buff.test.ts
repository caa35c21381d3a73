/*
 * Lays buffs in a bout between a hero and a foe, lets fight time run, and compares what the units
 * then hold, show or lose with worked figures. In the tables `boutWith` makes the bout from the
 * row, and what the action returns must equal the last entry. The figures fit 1000 attack, 10,000
 * health and shares of which 100,000 is the whole.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { IconType } from '../effects/tip-kinds';
import { Bout, type BuffCase, boutWith, buffRow } from '../testing/bout';
import { BuffType } from './buff-type';
import { childKey, createBuffRef } from './skill-buff-row';

const { attr, shield, drug, mk, db } = BuffType;

afterEach(() => vi.restoreAllMocks());

const held = (bout: Bout) => bout.hero.getAllBuff().length;

it.each<BuffCase>([
  [
    'lasts its time in fight seconds, whatever the speed',
    { type: mk, sustainTime: 6 },
    bout => {
      // The argument comes on top of normal speed, so 2 means threefold: 1.9 seconds count 5.7 of
      // the 6, and 0.2 more make 6.3.
      bout.field.setTimeScleX(2);
      return [held(bout.run(1.9)), held(bout.run(0.2))];
    },
    [1, 0],
  ],
  ['ends in the first frame without a time', { type: mk, sustainTime: 0 }, bout => held(bout.run(0)), 0],
  ['lasts for ever', { type: mk }, bout => held(bout.run(100)), 1],
  [
    'stands still while the fight is paused',
    { type: mk, sustainTime: 1 },
    bout => {
      bout.field.pause = true;
      return held(bout.run(3));
    },
    1,
  ],
  [
    'changes the attributes that it names, and gives them back',
    { type: attr, attr: [6, 3], addAttr: [50_000, -7], sustainTime: 1 },
    bout => {
      // Read before the clock runs, since the last entry reads the same hero after the buff has
      // ended. 50,000 adds half of 1000; -7 is a plain amount.
      const before = [bout.hero.attr.fin_atk, bout.hero.attr.fin_def];
      return [...before, bout.run(1.1).hero.attr.fin_atk];
    },
    [1500, -7, 1000],
  ],
  [
    'changes nothing by a kind that is not for attributes',
    { type: mk, attr: [6], addAttr: [50_000] },
    ({ hero }) => hero.attr.fin_atk,
    1000,
  ],
])('a buff %s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

it('tells of lowered defence, and of rows whose lists do not match', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { hero, foe } = new Bout();
  const words = vi.spyOn(hero, 'floatWord');
  hero.addBuff(foe, buffRow({ type: attr, attr: [3], addAttr: [-5000] }));
  expect(words.mock.calls).toEqual([[IconType.jf, -1, 0]]);
  // The empty list replaces the row's `addAttr`, so two ids face no values: `getAttr` warns and
  // changes nothing.
  hero.addBuff(foe, buffRow({ type: attr, attr: [1, 3], addAttr: [5] }), []);
  expect(warn.mock.calls[0]?.[0]).toContain('属性buff值对应错误!!');
  // Both count because the foe laid them, whatever they change.
  expect(hero.getAllBuff().map(buff => buff.isDebuff())).toEqual([true, true]);
});

it('derives rows that keep all but kind, attributes and key', () => {
  const source = buffRow({ type: attr, key: 120, attr: [1], addAttr: [5], sustainTime: 3 });
  expect(createBuffRef(source, drug)).toEqual({ ...source, type: drug, attr: [], key: -120 });
  expect(childKey(source, 2)).toBe(12_002);
  expect(source.key).toBe(120);
});

it.each<BuffCase>([
  [
    'takes what it can and lets the rest through',
    { type: shield, shieldType: 1, addAttr: [10_000, 1, -1] },
    ({ hero, foe }) => [400, 600, 700].map(damage => hero.dedHp(damage, IconType.none, 0, foe)),
    [0, 0, 700],
  ],
  [
    'breaks under a larger blow, which its bearer may revenge',
    { type: shield, shieldType: 2, addAttr: [50_000, 2, -1, 1000] },
    ({ hero, foe }) => {
      // The shield holds 500, half the attack, so 100 of 600 gets through; the revenge of 200%
      // then takes 2000 from the foe.
      hero.addBuff(hero, buffRow({ type: db, addAttr: [200_000] }));
      return [hero.dedHp(600, IconType.none, 0, foe), foe.hp];
    },
    [100, 8000],
  ],
  [
    'breaks once, also where the attacker revenges the revenge',
    { type: shield, shieldType: 1, addAttr: [5000, 1, -1] },
    bout => {
      const { hero, foe } = bout;
      bout.lay({ type: shield, shieldType: 1, addAttr: [5000, 1, -1] }, foe);
      // Each revenge is worth 1000. The hero's takes 500 beyond the foe's shield, leaving 9500;
      // that shield breaks too, and its revenge brings the hero from 9900 to 8900. A second break
      // of his shield would lower the foe further.
      for (const unit of [hero, foe]) bout.lay({ type: db, addAttr: [100_000] }, unit);
      return [hero.dedHp(600, IconType.none, 0, foe), hero.hp, foe.hp];
    },
    [100, 8900, 9500],
  ],
  [
    'is nothing without a size',
    { type: shield, shieldType: 3, addAttr: [50_000] },
    ({ hero }) => hero.dedHp(600),
    600,
  ],
  [
    'lasts as long as its values say',
    { type: shield, shieldType: 1, addAttr: [10_000, 1, 2] },
    bout => held(bout.run(2.1)),
    0,
  ],
])('a shield %s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

it.each([1, 3])('poison ticks each fight second, also at speed %i, while its caster lives', speed => {
  const bout = new Bout();
  const { field, hero, foe } = bout;
  field.setTimeScleX(speed - 1);
  const blows = vi.spyOn(hero, 'dedHp');
  bout.lay({ type: drug, addAttr: [20_000], sustainTime: 5 }, hero, foe);
  // Six fight seconds at either speed, one more than the poison lasts, so a sixth tick would show.
  bout.run(6 / speed);
  expect(blows.mock.calls.map(([damage]) => damage)).toEqual([200, 200, 200, 200, 200]);
  bout.lay({ type: drug, addAttr: [20_000] }, hero, foe);
  // The second poison has no end of its own, so only the caster's death keeps the count at five.
  foe.hp = 0;
  bout.run(2);
  expect(blows).toHaveBeenCalledTimes(5);
});
