/*
 * Tests how a called creature gets its strength, how long it lives and what passes between it and
 * its owner. Each test starts with `called`, which replaces the monster table and the creature
 * cache, calls the creature and runs the fight for 0.1 seconds. Buffs and attributes that must
 * count at the call go into `prepare`.
 */
import { expect, it, vi } from 'vitest';
import { BoxCollider } from '#engine/field/collider';
import { Node } from '#engine/node';
import { sysData } from '#state/sys-data';
import { BuffType } from '../../buffs/buff-type';
import { ColliderEvent } from '../../effects/collider-event';
import { enemyCache } from '../../field/enemy-cache';
import { Bout, buffRow, makeUnit, skillOf } from '../../testing/bout';
import type { CObject } from '../c-object';

const { zhsc, zhzq, zh_attr } = BuffType;

/** The hero has called a creature that lives for five seconds. */
function called(prepare: (bout: Bout) => void = () => {}) {
  vi.spyOn(console, 'info').mockImplementation(() => {});
  Object.assign(sysData, {
    sysMonster: { findMonsterById: (id: number) => ({ id }), getMonsterSkill: () => [] },
  });
  const creature: CObject = makeUnit();
  // A creature that is ready at once joins within `callMonster`, so no test has to wait for a
  // load.
  vi.spyOn(enemyCache, 'take').mockReturnValue(creature);
  const bout = new Bout({ summon_atk: 50_000, rec: 9 });
  prepare(bout);
  bout.hero.callMonster(skillOf({ monsterId: 9001, skillTime: 5 }), 1, 0.5);
  bout.run(0.1);
  return { ...bout, bout, creature };
}

it('a creature is strong by its owner, cannot be hurt, and counts for nothing', () => {
  const { creature, field, hero, foe } = called();
  // The hero's 1,000 attack grows by half, its `rec` of 9 is not passed on, and the creature
  // stands one unit beside it.
  expect([creature.attr.fin_atk, creature.attr.rec, creature.node.x]).toEqual([1500, 0, 1]);
  expect([creature.dedHp(99_999), creature.hp, field.A]).toEqual([0, 10_000, [hero]]);
  const heard = vi.fn();
  hero.onHitHp = heard;
  creature.hitTarget(foe, 1, 0, creature.callSkillData);
  expect(heard).toHaveBeenCalledWith(1500);
});

it('strikes as fast as its owner gives it, also when that changes', () => {
  const { creature, hero, bout } = called(({ hero }) => {
    Object.assign(hero._attr, { spd: 100_000, summon_atk_spd: 50_000, roleCareerRfid: 1 });
    hero.calBuffsAttr1();
  });
  const weapon = skillOf({ type: 5 });
  creature.setSkills([weapon]);
  expect(weapon.speed).toBe(1.5);
  // Doubled from a base that already holds the owner's half more: 1.5 * 2 = 3. Had only the final
  // speed been raised, 2 would come out.
  creature.addBuff(hero, buffRow({ type: BuffType.attr, attr: [8], addAttr: [100_000] }));
  expect(bout.run(0.1) && weapon.speed).toBe(3);
});

it('lives for its time in the fight, and leaves smoke that outlives it', () => {
  const { bout, creature, hero, field } = called();
  field.pause = true;
  bout.run(10);
  field.pause = false;
  const smoke = vi.spyOn(hero, 'playExEffect');
  // Of five seconds `called` has used 0.1 and the pause none, so 4.8 more leave 0.1, which the
  // next 0.3 use up.
  expect([bout.run(4.8) && creature.valid, bout.run(0.3) && creature.valid]).toEqual([true, false]);
  expect(smoke.mock.calls.map(([name]) => name)).toEqual(['fx_summon_die_id']);
});

it('tears by its blast whoever outlives it', () => {
  const { bout, creature, hero, foe } = called();
  hero.addBuff(hero, buffRow({ type: BuffType.zb, addAttr: [4, 500_000, 30_000] }));
  const bomb = new Node('bomb');
  bomb.addComponent(BoxCollider, { size: { x: 50, y: 5, z: 5 } });
  bomb.addComponent(ColliderEvent);
  hero.zhwExplode(bomb, skillOf(), creature.node, 0);
  bout.run(0.1);
  // The blow, then 30 % of one, which is more than a quarter of a tenth of the foe's health.
  expect(foe.hp).toBe(10_000 - 1000 - 300);
});

it('goes with its owner', () => {
  const { bout, creature, hero } = called();
  hero.hp = 0;
  expect(bout.run(0.1) && creature.valid).toBe(false);
});

it('is strengthened by its owner, who may gain by the call', () => {
  const { bout, creature, hero } = called(({ hero }) => {
    hero.addBuff(hero, buffRow({ type: zhsc, addAttr: [3] }));
    hero.addBuff(hero, buffRow({ type: zhzq, addAttr: [20_000] }));
    hero.addBuff(hero, buffRow({ type: zh_attr, attr: [6], addAttr: [10_000, 2] }));
  });
  // 1,000 * 1.5 * 1.2 = 1,800 for the creature; the hero gains 10 % for two seconds.
  expect([creature.attr.fin_atk, hero.attr.fin_atk]).toEqual([1800, 1100]);
  // The life is 5 + 3 = 8 seconds: after 0.1 + 7.7 the creature still stands, while the hero's
  // gain is over.
  expect([bout.run(7.7).hero.attr.fin_atk, creature.valid]).toEqual([1000, true]);
});
