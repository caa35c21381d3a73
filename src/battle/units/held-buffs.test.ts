/*
 * Plays short fights on a `Bout` and checks how a unit's set of buffs is replaced. `setBuffs` lets
 * go of holds at once but lays the new set in the next frame, so cases that look at the new buffs
 * run the bout for 0.1 first.
 */
import { expect, it } from 'vitest';
import { BuffData } from '../buffs/buff-data';
import { BuffType } from '../buffs/buff-type';
import { Bout, buffRow, typesOf } from '../testing/bout';

// The state is read without running a frame, so the release must come from `setBuffs` itself.
it.each([BuffType.ice, BuffType.jg, BuffType.move])('new buffs let go of who is held (%i)', type => {
  const bout = new Bout();
  const { hero, foe } = bout;
  const stateOf = () => [hero.currentState, hero.isJg, hero.speedRef];
  const before = stateOf();
  bout.lay({ type, addAttr: [-50_000], sustainTime: 9 }, hero, foe);
  expect(stateOf()).not.toEqual(before);
  void hero.setBuffs([]);
  expect(stateOf()).toEqual(before);
});

// Immunity of -1 can never succeed, while 100,000 covers the whole draw. Of the shares 50,000 and
// 20,000 only the larger counts: 1000 loses half, not 20% or 70%.
it('of several buffs that protect, or make immune, the best counts', () => {
  const bout = new Bout();
  const { hero, foe } = bout;
  for (const chance of [-1, 100_000]) bout.lay({ type: BuffType.mk, addAttr: [chance] });
  expect(hero.addBuff(foe, buffRow({ type: BuffType.xy }))).toBe(null);
  for (const share of [50_000, 20_000]) bout.lay({ type: BuffType.jdsh, addAttr: [share] });
  expect(hero.dedHp(1000)).toBe(500);
});

// The second call makes the first one's pending load unwanted, so key 2 appears once and key 1
// never.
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

// 20,000 of 100,000 adds a fifth: 10,000 becomes 12,000, and 5000 * 12,000 / 10,000 gives 6000.
it.each([
  ['in full health', 10_000, 12_000],
  ['with half of it', 5000, 6000],
])('buffs that add to the health of who comes %s fill what they add', (_, before, after) => {
  const bout = new Bout();
  const { hero } = bout;
  hero.hp = before;
  void hero.setBuffs([new BuffData(buffRow({ type: BuffType.attr, attr: [5], addAttr: [20_000] }))]);
  bout.run(0.1);
  expect([hero.hp, hero.attr.fin_hp]).toEqual([after, 12_000]);
});

// The saviour matches by key and values, so its used-up entry is kept and not laid again. The
// guard's changed share makes it a different one, laid anew behind the ice, which the foe laid and
// the exchange therefore leaves alone.
it('who changes what he wears in a fight wins nothing back, and stays frozen', () => {
  const bout = new Bout();
  const { hero, foe } = bout;
  const { ice, jdsh, myzm } = BuffType;
  const saviour = new BuffData(buffRow({ type: myzm, key: 1, addAttr: [10_000] }));
  const guard = (share: number) => new BuffData(buffRow({ type: jdsh, key: 2 }), [share]);
  void hero.setBuffs([saviour, guard(10_000)]);
  bout.run(0.1);
  bout.lay({ type: ice, sustainTime: 9 }, hero, foe);
  expect(hero.dedHp(99_999)).toBe(0);
  hero.exchangeBuffs([saviour, guard(20_000)]);
  expect([typesOf(hero), hero.getBuffByType(jdsh)?.value(0)]).toEqual([[ice, jdsh], 20_000]);
  hero.exchangeBuffs([]);
  expect(typesOf(hero)).toEqual([ice]);
});
