/*
 * Plays casts, hits and buffs through in a small bout of a hero and a foe, and compares health,
 * buffs, states and logged errors. A case sets up its units, calls methods of a unit and, where a
 * clip or a move must go on, lets time run with bout.run. The expected damage rests on a plain
 * blow of 1000 and on rates where 100,000 is the whole.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { Node } from '#engine/node';
import { sysData } from '#state/sys-data';
import { BuffType } from '../../buffs/buff-type';
import { IconType } from '../../effects/tip-kinds';
import { FSkillRes } from '../../field/f-skill-res';
import { Bout, buffRow, makeUnit, skillOf, useBuffRows } from '../../testing/bout';
import type { FightAttr } from '../damage/fight-attr';
import { MusketeerObject } from '../musketeer-object';
import { RoleObject } from '../role-object';
import { CampType, StatusType } from '../unit-kinds';

const { mk, jdsh, mlzj, tfxx, attr } = BuffType;

// Spies on the console would otherwise keep it silent in the tests that follow.
afterEach(() => vi.restoreAllMocks());

describe('a blow', () => {
  /** Icons and damage of all that comes of one blow, first on the foe, then on the hero. */
  const blows = (hero: Partial<FightAttr>, foe: Partial<FightAttr> = {}, type = 5) => {
    // The given attributes come last, so a case can replace tha. The foe's 99,999 health outlasts
    // the blows of the table.
    const bout = new Bout({ tha: 1, ...hero }, { hp: 99_999, ...foe });
    const taken = [bout.foe, bout.hero].map(unit => vi.spyOn(unit, 'dedHp'));
    const skill = skillOf({ type });
    bout.hero.hitTarget(bout.foe, 1, 0, skill);
    return taken.map(({ mock }) => mock.calls.map(([damage, icon]) => [icon, damage]));
  };
  const { none, bj, jnbj, lj, fj } = IconType;

  // Worked from 1000: crd 5e4 adds half, which gives 1500; skill_crd 2e4 gives 1200, though cri is
  // full as well; skill_inc 3e4 less skll_avo 1e4 leaves 2e4, again 1200; combo_coe 5e4 is a
  // second blow of 500; counter_coe 3e4 sends 300 back to the hero.
  it.each<[string, Partial<FightAttr>, Partial<FightAttr>, number, unknown]>([
    ['does its damage', {}, {}, 5, [[[none, 1000]], []]],
    ['misses who dodges', { tha: -1e9 }, {}, 5, [[], []]],
    ['can be critical', { cri: 1e5, crd: 5e4 }, {}, 5, [[[bj, 1500]], []]],
    [
      'of a skill has chances of its own',
      { cri: 1e5, skill_cri: 1e5, skill_crd: 2e4 },
      {},
      1,
      [[[jnbj, 1200]], []],
    ],
    ['of a skill grows by them', { skill_inc: 3e4 }, { skll_avo: 1e4 }, 1, [[[none, 1200]], []]],
    [
      'of a weapon can be doubled',
      { nomal_rat: 1e5, combo_coe: 5e4 },
      {},
      5,
      [
        [
          [none, 1000],
          [lj, 500],
        ],
        [],
      ],
    ],
    [
      'of a weapon can be returned',
      {},
      { counter_rat: 1e5, counter_coe: 3e4 },
      5,
      [[[none, 1000]], [[fj, 300]]],
    ],
  ])('%s', (_what, hero, foe, type, taken) => {
    // One in five lands against any dodge: the first draw of this field does not.
    expect(blows(hero, foe, type)).toEqual(taken);
  });
});

describe('a hit of a skill', () => {
  it('does its share, and lays buffs with the first one as long as there is room', () => {
    useBuffRows({ type: mk, key: 7, target: 4, superposition: 1 }, { type: mk, key: 8 });
    const { hero, foe } = new Bout();
    const skill = skillOf({ harmRatio: [50_000, 20_000], buffId2: [7, 8] });
    // Segment 1 does 20,000 of 100,000, so 200, and lays no buffs. Each segment 0 does 500; the
    // second one finds key 7 already at its superposition of 1 and adds none.
    for (const segment of [1, 0, 0]) hero.hitBySkill(skill, foe, segment, 0);
    expect(foe.hp).toBe(10_000 - 200 - 500 - 500);
    expect([foe.getAllBuffByKey(7).length, hero.getAllBuffByKey(8).length]).toEqual([1, 1]);
  });

  it('that the table does not know does nothing', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    const { hero, foe } = new Bout();
    hero.hitBySkill(skillOf({ harmRatio: [] }), foe, 0, 0);
    hero.hitBySkill(skillOf(), foe, 1, 0);
    expect(foe.hp).toBe(10_000);
    // One message for two hits: an empty harmRatio returns quietly, and only the segment without a
    // share is reported.
    expect(error.mock.calls).toEqual([[expect.stringContaining('配置的分段伤害与动作不匹配:'), '技能']]);
  });

  // The lists are kind, share, upper and lower bound. A tenth of 10,000 health is 1000; an upper
  // bound of 50,000 holds it to 500, a lower one of 200,000 lifts it to 2000. Kind 4 takes half of
  // an attack of 1000. The last list is too short for kind 1 and adds nothing.
  it.each([
    [[1, 10_000, 5_000_000, 0], 1000],
    [[1, 10_000, 50_000, 0], 500],
    [[3, 10_000, 5_000_000, 200_000], 2000],
    [[4, 50_000], 500],
    [[1, 10_000], 0],
  ])('adds damage by the rule %j', (effect2, extra) => {
    const { hero, foe } = new Bout();
    hero.skillAppendEffect(foe, skillOf({ effect2 }));
    expect(foe.hp).toBe(10_000 - extra);
  });

  it('is raised by a buff for one skill', () => {
    const { hero, foe } = new Bout();
    // 50,000 on top of the whole makes a factor of 1.5, so 1500 is dealt.
    hero.addBuff(hero, buffRow({ type: mlzj, addAttr: [50_000] }));
    hero.hitBySkill(skillOf({ Id: 4022 }), foe, 0, 0);
    expect(foe.hp).toBe(8500);
  });
});

it('buffs of a cast reach the caster or all enemies', () => {
  useBuffRows({ type: mk, key: 1 }, { type: jdsh, key: 2, target: 4 }, { type: attr, key: 3, target: 5 });
  const { field, hero, foe } = new Bout();
  const other = makeUnit();
  field.setAB(hero, [hero], [foe, other]);
  // No row has key 99, so that id is passed over. Targets 4 and 5 come to the same at a cast: all
  // enemies.
  hero.useSkillBuff(skillOf({ buffId1: [1, 2, 3, 99] }));
  const keys = [hero, foe, other].map(unit => unit.getAllBuff().map(buff => buff.__skillBuff.key));
  expect(keys).toEqual([[1], [2, 3], [2, 3]]);
});

describe('a hero', () => {
  const heroBout = () => {
    const bout = new Bout();
    const hero = makeUnit({}, RoleObject);
    bout.field.setAB(hero, [hero], [bout.foe]);
    // The hero's skills need their effects in the cache; without an entry the hero falls back to
    // idle, as the case with other specialEffects shows.
    bout.field.skillCache.cacheMap!.set('test', new Node().addComponent(FSkillRes));
    bout.run(0);
    return { bout, hero, foe: bout.foe };
  };

  it('strikes when its clip does, then follows up, then stands', () => {
    const { bout, hero, foe } = heroBout();
    const weapon = skillOf({ Id: 1001, type: 5, skillCd: 0 });
    const followUp = skillOf({ type: 6, Id: 6, skillAction: 'hit' });
    hero.setSkills([weapon, followUp]);
    hero.useSkill(foe, weapon);
    // The list is filled from left to right, so the state is read before any time runs, and the
    // health after 0.2, when the blow has not landed yet.
    expect([hero.currentState, bout.run(0.2).foe.hp]).toEqual([StatusType.attack, 10_000]);
    bout.run(0.1);
    expect(foe.hp).toBe(9000);
    bout.run(0.3);
    expect(hero.currentSkill).toBe(followUp);
    bout.run(0.6);
    expect([hero.currentState, followUp.status, weapon.status]).toEqual([StatusType.idle, 2, 1]);
  });

  it('never ends a cast that was cut off', () => {
    const { bout, hero, foe } = heroBout();
    const end = vi.spyOn(hero, 'useSkill2');
    hero.useSkill(foe, skillOf());
    bout.run(0.1);
    hero.faint();
    bout.run(1);
    expect(end).not.toHaveBeenCalled();
    hero.restore();
    hero.useSkill(foe, skillOf());
    bout.run(0.1);
    hero.motionless();
    bout.run(1);
    hero.restore();
    bout.run(0.6);
    // Two casts, one end: the first was cut off by faint, the second was only held by motionless
    // and finishes after restore.
    expect(end).toHaveBeenCalledTimes(1);
  });

  it('casts anew after a double control, whatever clip was under way', () => {
    const { hero, foe } = heroBout();
    hero.useSkill(foe, skillOf());
    hero.motionless();
    hero.motionless();
    // A single restore has to undo both controls.
    hero.restore();
    expect(hero.currentState).toBe(StatusType.idle);
    hero.useSkill(foe, skillOf());
    expect(hero.currentState).toBe(StatusType.attack);
  });

  it('stands when a skill has no effects yet, and complains of a missing clip', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const { hero, foe } = heroBout();
    const skill = skillOf({ specialEffects: 'other' });
    hero.useSkill(foe, skill);
    expect([hero.currentState, skill.status]).toEqual([StatusType.idle, 2]);
    hero.useSkill(foe, skillOf({ skillAction: 'dance' }));
    expect(error.mock.calls.at(-1)).toEqual([expect.stringContaining('使用技能失败...'), 'dance']);
  });

  it('reaches the nearer coordinate first', () => {
    const { bout, hero } = heroBout();
    // The ways are 9 along x and 3 along z. On a straight line z would still be near 1.67 when x
    // is at 4; here it is already 0.
    hero.node.setPosition(0, 0, 3);
    hero.moveTo({ x: 9, y: 0, z: 0 }, 1);
    expect(hero.targetPosition).toEqual({ x: 9, y: 0, z: 0 });
    const { x, z } = bout.run(1) && hero.node;
    expect([x, z]).toEqual([expect.closeTo(4), 0]);
  });

  it.each([
    [true, 1],
    [false, -1],
  ])('whose phantom throws a grenade throws it ahead (facing right: %s)', (facesRight, side) => {
    const { bout } = heroBout();
    const gunner = makeUnit({}, MusketeerObject);
    bout.field.addCObject(gunner, CampType.A);
    gunner.setLR(facesRight);
    const grenade = new Node();
    const resource = new Node().addComponent(FSkillRes);
    resource.getGrenadeEffect = () => grenade;
    gunner.throwGrenade1(1, skillOf(), resource);
    expect(bout.run(0.2) && Math.sign(grenade.x)).toBe(side);
  });

  it('calls no phantom that could only stand there', () => {
    const { bout } = heroBout();
    Object.assign(sysData, { sysSkill: { findByIdSkilllV: () => undefined } });
    const gunner = makeUnit({}, MusketeerObject);
    bout.field.addCObject(gunner, CampType.A);
    const field = gunner.node.parent!;
    // A phantom would be one more child of the field, so the count shows whether one was called.
    const before = field.children.length;
    gunner.exSkill(skillOf({ skillAction: 'dance' }).__skill);
    expect(bout.run(0) && field.children.length).toBe(before);
  });

  it('draws life from its weapon', () => {
    const { hero, foe } = heroBout();
    hero.addBuff(hero, buffRow({ type: tfxx, addAttr: [100_000, 50_000] }));
    hero.hp = 1000;
    // No time runs here, so the 500 health comes with the cast itself and not with the blow of the
    // clip.
    hero.useSkill(foe, skillOf({ type: 5 }));
    expect(hero.hp).toBe(1500);
  });
});
