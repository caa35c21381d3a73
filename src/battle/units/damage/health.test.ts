/*
 * Plays small fights to check what blows, healing, controls and death do to units. `Bout` supplies
 * a field with a hero and a foe of 10,000 health each, and `boutWith` one whose hero holds a buff.
 * Time moves in two ways: `at` only sets the clock that the formulas read, while `bout.run` lets
 * the fight go on, so that buffs end and bodies move. Expected numbers are health lost or left,
 * worked out from that 10,000.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { BuffType } from '../../buffs/buff-type';
import { IconType } from '../../effects/tip-kinds';
import { Bout, type BuffCase, boutWith, buffRow, makeUnit } from '../../testing/bout';
import { BossObject, TaofaBossObject } from '../boss-object';
import { EnemyObject } from '../enemy-object';
import { StaticObject } from '../static-object';
import { CampType, StatusType } from '../unit-kinds';

const { bq, jdsh, jl, bosswd, mk, xyjs, buff502 } = BuffType;

// Some cases replace `console.error` or watch `setTimeScale`; this undoes it before the next one.
afterEach(() => vi.restoreAllMocks());

/** Health after so many seconds of a fight. */
const at = (bout: Bout, seconds: number, act: () => void) => {
  // Sets the clock without running the field, so no buff ages and only the rules that depend on
  // time change.
  bout.field.runTime = seconds;
  act();
  return bout.hero.hp;
};

describe('damage', () => {
  // At 50 s a blow is 10 s past the limit of 40: 100 + 100 * 10 * 0.5 = 600. A blow of 0 still
  // takes 1, fractions are dropped, and no more is lost than the unit has.
  it.each([
    [0, 100, 100],
    [40, 100, 100],
    [50, 100, 600],
    [0, 0, 1],
    [0, 99.9, 99],
    [0, 20_000, 10_000],
  ])('after %i s a blow of %f takes %i', (seconds, damage, lost) => {
    const bout = new Bout();
    expect(at(bout, seconds, () => bout.hero.dedHp(damage))).toBe(10_000 - lost);
  });

  it.each<BuffCase>([
    ['is lessened', { type: jdsh, addAttr: [30_000] }, ({ hero }) => hero.dedHp(100), 70],
    [
      'leaves a last point to whoever makes a last stand, whom nothing heals',
      { type: bq, addAttr: [0, 3] },
      bout => {
        const { hero } = bout;
        // A lethal blow swaps the buff for its 3 seconds of last stand and leaves 1 health. Until
        // these are over, healing is refused and the blow of 50 takes 0; after 3.1 s no buff
        // remains.
        hero.dedHp(99_999);
        hero.addHp(500);
        const during = hero.hp;
        hero.dedHp(50);
        return [during, hero.hp, bout.run(3.1).hero.getAllBuff().length];
      },
      [1, 1, 0],
    ],
    [
      'makes a boss invincible for a while',
      { type: bosswd, attr: [3], addAttr: [50_000, 2, 0, 10] },
      bout => {
        // The buff is only asked in fights of type 1. The blow of 6000 leaves 40 % of the health,
        // below the 50 % of the buff, so the next one takes nothing until 2 s have passed.
        bout.field.fType = 1;
        const { hero } = bout;
        const blows = [hero.dedHp(6000), hero.dedHp(100)];
        return [...blows, bout.run(2.1).hero.dedHp(100)];
      },
      [6000, 0, 100],
    ],
  ])('%s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

  it('is taken from the health that a mode has given, whatever attributes and buffs say', () => {
    const bout = boutWith({ type: BuffType.attr, attr: [5], addAttr: [-50_000] });
    const { hero } = bout;
    // The mode gives 50,000 as the most and 30,000 as the present health. New attributes and a
    // buff then make the final values be worked out again: `fin_atk` follows the new `atk`, but
    // the given health must stay.
    hero.setHealth(50_000, 30_000);
    hero.attr = { ...hero._attr, atk: 5 };
    bout.run(0.1);
    hero.dedHp(100);
    expect([hero.attr.fin_hp, hero.attr.fin_atk, hero.hp]).toEqual([50_000, 5, 29_900]);
  });

  it('that is no number changes nothing', () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const { hero } = new Bout();
    expect([hero.dedHp(Number.NaN), hero.hp]).toEqual([0, 10_000]);
    hero.addHp(Number.NaN);
    expect(hero.hp).toBe(10_000);
  });

  it('is told to the attacker, or to the owner of the creature that did it', () => {
    const { hero, foe } = new Bout();
    const creature = makeUnit();
    // That this field is set at all marks the attacker as a creature, whose damage goes to
    // `extends.parent`.
    creature.callSkillData = {} as never;
    creature.extends = { isZhw: true, parent: foe };
    const heard = vi.fn();
    foe.onHitHp = heard;
    hero.dedHp(100, IconType.none, 0, foe);
    hero.dedHp(50, IconType.none, 0, creature);
    expect(heard.mock.calls).toEqual([[100], [50]]);
  });
});

it('healing fades in a long fight and is cut by buffs', () => {
  const healed = (seconds: number, value: number) => {
    const bout = boutWith({ type: jl, addAttr: [value] });
    // Leaves room below the maximum, so that the cap on health does not hide the amount healed.
    bout.hero.hp = 1000;
    return at(bout, seconds, () => bout.hero.addHp(1000)) - 1000;
  };
  // Healing loses 5 % for each second after 60: half is gone at 70 s, all of it at 80 s. The last
  // case is cut by the buff alone, 25 % of 1000.
  expect([healed(60, 0), healed(70, 0), healed(80, 0), healed(0, 25_000)]).toEqual([1000, 500, 0, 750]);
});

it('whoever must win recovers at his floor and grows stronger', () => {
  const { hero } = new Bout({ tha: 100, doe: 100 });
  hero.lifePerc = 1;
  // The first blow stops at the floor of 1. The second finds the unit there, so it first recovers
  // 5000 and then loses 100, which makes 4901.
  hero.dedHp(99_999);
  expect(hero.hp).toBe(1);
  hero.dedHp(100);
  expect([hero.hp, hero.attr.fin_atk, hero.attr.tha, hero.attr.doe]).toEqual([4901, 1100, 130, 150]);
});

describe('controls', () => {
  it('can be resisted, and lengthened by their caster', () => {
    const { hero, foe } = new Bout();
    // Adds 50 % to the controls that the foe casts, so 2 s become 3.
    foe.addBuff(foe, buffRow({ type: xyjs, addAttr: [50_000] }));
    // The shield stands in for a control, whose classes have their own tests.
    hero.contorlBuff = [jdsh];
    const control = buffRow({ type: jdsh, addAttr: [0], sustainTime: 2 });
    expect(hero.addBuff(foe, control)?.time).toBe(3);
    // A resistance of 100 % refuses every control, which `addBuff` reports as null; a type it does
    // not know gives null as well.
    hero.addBuff(hero, buffRow({ type: mk, addAttr: [100_000] }));
    expect(hero.addBuff(foe, control)).toBeNull();
    expect(hero.addBuff(foe, buffRow({ type: 9999 }))).toBeNull();
  });

  it('stop a unit where it is and give it back its state', () => {
    const bout = new Bout();
    const { hero } = bout;
    hero.hover();
    bout.run(0.1);
    expect([hero.currentState, hero.node.y > 0]).toEqual([StatusType.hover, true]);
    hero.motionless();
    expect([hero.currentState, hero.node.y]).toEqual([StatusType.ice, 0]);
    hero.restore();
    expect(hero.currentState).toBe(StatusType.idle);
    // Without a control the flight ends by itself and the unit is idle again.
    hero.hover();
    expect(bout.run(1.5).hero.currentState).toBe(StatusType.idle);
  });
});

describe('a boss', () => {
  const bossBout = (type: new () => BossObject) => {
    const bout = new Bout();
    const boss = makeUnit({}, type);
    bout.field.addCObject(boss, CampType.B, true);
    bout.run(0);
    return { bout, boss };
  };

  it('is spared the growth of blows for longer, and rises again by its buff', () => {
    const { bout, boss } = bossBout(BossObject);
    // For a boss 60 s is still the limit itself, so nothing grows; 10 s later 100 becomes 600.
    bout.field.runTime = 60;
    expect(boss.dedHp(100)).toBe(100);
    bout.field.runTime = 70;
    expect(boss.dedHp(100)).toBe(600);
    boss.addBuff(boss, buffRow({ type: buff502 }));
    boss.dedHp(99_999);
    expect(boss.hp).toBe(10_000);
  });

  it('slows the heroes down with its death, unless its helpers fight on', () => {
    const slowsDown = (hasHelper: boolean) => {
      const { bout, boss } = bossBout(BossObject);
      // The foe of the bout stands on the boss's side and counts as its helper, so it has to fall
      // first.
      if (!hasHelper) bout.foe.dedHp(99_999);
      const slowed = vi.spyOn(boss, 'setTimeScale');
      boss.die(0);
      return slowed.mock.calls.some(([figure]) => figure === bout.hero.skeletalAnimation);
    };
    expect([slowsDown(true), slowsDown(false)]).toEqual([false, true]);
  });

  it('leaves the field when its slowed death is over', () => {
    const { bout, boss } = bossBout(BossObject);
    const fallen = vi.fn();
    bout.field.killCallback = fallen;
    boss.dedHp(99_999);
    expect(fallen).toHaveBeenCalledWith(boss);
    // `run` returns the bout, which is truthy, so `valid` is read only after the time has passed.
    // The death is reported at once, but the body stays for about 2 s.
    expect(bout.run(1.9) && boss.valid).toBe(true);
    expect(bout.run(0.4) && boss.valid).toBe(false);
  });

  it('of a mode tells its damage and leaves its death to the mode', () => {
    const { boss } = bossBout(TaofaBossObject);
    const told = vi.fn();
    Object.assign(boss, { hpCb: (damage: number) => told(damage), dieCb: () => told('dead') });
    // The mode hears whole numbers of health really lost: 4000 of 4000.5, then the remaining 6000
    // of a far larger blow.
    boss.dedHp(4000.5);
    boss.dedHp(99_999);
    expect(told.mock.calls.flat()).toEqual([4000, 6000, 'dead']);
    expect(boss.currentState).not.toBe(StatusType.dead);
  });
});

it('dies backwards under a push, and only once', () => {
  const bout = new Bout();
  const { field, hero, foe } = bout;
  const ended = vi.fn();
  field.finishCallback = ended;
  foe.dedHp(99_999, IconType.none, 1, hero);
  // The second death must return early, or the end of the fight would be told twice.
  foe.die(0);
  expect(ended.mock.calls).toEqual([[field.battleResult, foe]]);
  const { x } = bout.run(0.5).foe.node;
  expect(x).toBeGreaterThan(2);
});

it.each([
  ['a monster', EnemyObject, 0.5],
  ['a prop', StaticObject, 0],
])('%s is pushed back by %f', (_who, type, way) => {
  const bout = new Bout();
  const unit = makeUnit({}, type);
  bout.field.addCObject(unit, CampType.B, true);
  unit.setLR(false);
  unit.repel(1);
  // Movement adds up over many small steps, hence the comparison with a tolerance.
  expect(bout.run(1) && unit.node.x).toBeCloseTo(way);
});
