import { expect, it } from 'vitest';
import { BuffData } from '../buffs/buff-data';
import { BuffType } from '../buffs/buff-type';
import { Bout, buffRow } from '../testing/bout';

it('of two sets of buffs in one frame the later one stands', () => {
  const bout = new Bout();
  const { hero } = bout;
  const setOf = (...keys: number[]) =>
    keys.map(key => new BuffData(buffRow({ type: BuffType.jdsh, key, addAttr: [0] })));
  void hero.setBuffs(setOf(1, 2));
  void hero.setBuffs(setOf(2, 3));
  bout.run(0.1);
  expect(hero.getAllBuff().map(({ __skillBuff }) => __skillBuff.key)).toEqual([2, 3]);
});
