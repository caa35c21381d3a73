/*
 * Checks buffs that act on blows: those that raise, weaken or add to damage, strike by themselves,
 * or lay controls on the struck. The first table lays its buff without naming a caster, the second
 * lets the foe lay it on the hero, and the remaining tests set up their own bouts. A plain blow
 * does 1,000, so any other figure shows the buff at work. Many buffs count blows or rest between
 * them, which makes the order of strikes and runs part of each case.
 */
import { afterEach, expect, it, vi } from 'vitest';
import {
  Bout,
  type BuffCase,
  boutWith,
  buffRow,
  skillOf,
  strike,
  times,
  typesOf,
  useBuffRows,
} from '../../testing/bout';
import { BuffType } from '../buff-type';
import { rowTriggers } from './index';

const { ice, xy, noweapon, cm_debuff, drug, attr, mk, jl, dreamscape_debuff } = BuffType;

// A spy on console.error would otherwise outlive its test and hide messages from the ones that
// follow.
afterEach(() => vi.restoreAllMocks());

const skill = skillOf({ type: 1 });
const cast = ({ hero, foe }: Bout) => hero.hitTarget(foe, 1, 0, skill);
/**
 * The foe strikes here, for buffs that guard their bearer; null instead of a skill makes it a
 * plain attack.
 */
const suffer = ({ hero, foe }: Bout) => foe.hitTarget(hero, 1, 0, null);

// In the first case Buff202 raises its count before it works out the extra damage, so even the
// first hit gains: 1,000 × 1 × 10,000 / 100,000 = 100. The count stops at 3, and the plain strike
// at the end gains nothing.
it.each<BuffCase>([
  [
    '202 raises skills with each of their hits, up to three',
    { type: 202, addAttr: [10_000, 3] },
    bout => [...times(4, () => cast(bout)), strike(bout)],
    [1100, 1200, 1300, 1300, 1000],
  ],
  [
    '30 weakens two blows, with a rest between',
    { type: 30, addAttr: [60_000, 0, 5, 2] },
    bout => [suffer(bout), suffer(bout), suffer(bout.run(5)), suffer(bout.run(5))],
    [400, 1000, 400, 1000],
  ],
  [
    '302 raises the next two attacks',
    { type: 302, addAttr: [50_000, 2] },
    bout => [cast(bout), ...times(3, () => strike(bout))],
    [1000, 1500, 1500, 1000],
  ],
  [
    '303 raises two skills, with a rest between',
    { type: 303, addAttr: [50_000, 2, 5] },
    bout => [strike(bout), cast(bout), cast(bout), cast(bout.run(5)), cast(bout.run(5))],
    [1000, 1500, 1000, 1500, 1000],
  ],
  [
    '306 raises an attack every five real seconds',
    { type: 306, addAttr: [50_000, 0, 5] },
    bout => {
      const { field } = bout;
      field.setTimeScleX(2);
      // At double speed, three seconds of the run are more than five of the fight, yet the second
      // strike is not raised: the rest does not follow the fight's speed.
      const before = [strike(bout), strike(bout.run(3))];
      field.pause = true;
      // These two seconds count although the field is paused. With the three before they fill the
      // rest of five, so the next strike is raised and the one after it is not.
      bout.run(2);
      field.pause = false;
      return [...before, strike(bout), strike(bout)];
    },
    [1500, 1000, 1500, 1000],
  ],
  [
    '57 makes attacks strengthen the weapon, once',
    { type: 57, addAttr: [20_000] },
    bout =>
      times(2, () => {
        // The second round gives 1,200 again and not 1,400, so repeated use does not add up.
        bout.hero.useSkillBuff(skillOf({ type: 5 }));
        return [strike(bout), cast(bout)];
      }),
    [
      [1200, 1000],
      [1200, 1000],
    ],
  ],
  [
    '62 makes the struck vulnerable to three blows',
    { type: 62, addAttr: [100_000, 3, 50_000] },
    bout => [cast(bout), ...times(4, () => strike(bout))],
    [1000, 1500, 1500, 1500, 1000],
  ],
  [
    '207 tears every third attack, and then rests',
    { type: 207, addAttr: [0, 3, 1, 20_000, 5] },
    bout => {
      const { foe } = bout;
      return times(7, () => {
        // The loss is measured on the foe's health, so that what is torn away counts along with
        // the blow. The third attack finds at most 3,000 lost, a fifth of which is 600 at most;
        // the least of 3,000 applies, and with the blow that makes 4,000. The sixth is a third
        // again, but only three of the five seconds of rest have passed.
        const before = foe.hp;
        strike(bout.run(1));
        return before - foe.hp;
      });
    },
    // At least three times the attack.
    [1000, 1000, 4000, 1000, 1000, 1000, 1000],
  ],
  [
    '309 strikes and freezes, then rests',
    { type: 309, addAttr: [5, 150_000, 50_000] },
    bout => {
      const { foe } = bout;
      const lost = [0, 1, 5].map(seconds => {
        // Health is read after the run and before the strike, so only the blow and its extra 500
        // are measured. The strikes fall at 0, 1 and 6 seconds; the second lies within the rest.
        const { hp } = bout.run(seconds).foe;
        strike(bout);
        return hp - foe.hp;
      });
      return [lost, foe.getBuffByType(ice)?.time];
    },
    [[1500, 1000, 1500], 1.5],
  ],
  [
    '310 strikes and sends to sleep',
    { type: 310, addAttr: [50_000, 0, 30_000, 20_000, 3, 5] },
    bout => {
      const { foe } = bout;
      strike(bout);
      // The lowered speed is an attribute, which has to be summed anew before it can be read.
      foe.calBuffsAttr1();
      const asleep = [foe.hp, foe.attr.spd_bonus, foe.getBuffByType(dreamscape_debuff)?.time];
      // The sleeper gets only 800 of the 1,000, as its healing is cut by 20,000, a fifth: 8,500
      // becomes 9,300.
      foe.addHp(1000);
      return [...asleep, foe.hp];
    },
    [8500, -30_000, 3, 9300],
  ],
  [
    '37 adds a strike to career skills',
    { type: BuffType.zhsd, addAttr: [150_000] },
    ({ hero }) => {
      const strikes = vi.spyOn(hero, 'buffSkill').mockImplementation(() => {});
      // Three types of skill are used, but only one call is expected.
      for (const type of [1, 2, 5]) hero.useSkillBuff(skillOf({ type }));
      return strikes.mock.calls;
    },
    [['effect/skill/skill_fx_buff_37', 1.5]],
  ],
  [
    '36 strikes every three fight seconds while its caster lives',
    { type: 36, addAttr: [3, 1.5] },
    bout => {
      const strikes = vi.spyOn(bout.hero, 'buffSkill').mockImplementation(() => {});
      bout.field.setTimeScleX(1);
      bout.run(4.6);
      // The hero is the caster here. Once it is dead, three more seconds must add no strike to the
      // three already recorded.
      bout.hero.hp = 0;
      bout.run(3);
      return strikes.mock.calls;
    },
    times(3, () => ['effect/skill/skill_fx_11101', 1.5]),
  ],
])('%s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

it.each<BuffCase>([
  [
    '3701 strikes two seconds later',
    { type: 3701, addAttr: [150_000], sustainTime: 60 },
    bout => [1.9, 0.2, 9].map(seconds => bout.run(seconds).hero.hp),
    [10_000, 8500, 8500],
  ],
  [
    '3701 strikes at once when it is taken away',
    { type: 3701, addAttr: [150_000] },
    ({ hero }) => [hero.clearBuff(), hero.hp],
    [undefined, 8500],
  ],
  [
    '200 takes the first good thing',
    { type: attr, sustainTime: 9 },
    bout => {
      const { hero, foe } = bout;
      // These come after the attr that the foe has laid. Buff200 passes over that one, takes mk as
      // the first that is no debuff, and leaves jl alone: one buff goes, not all.
      for (const type of [mk, jl, drug]) bout.lay({ type, sustainTime: 9 });
      bout.lay({ type: 200, sustainTime: 1 }, hero, foe);
      return typesOf(hero);
    },
    [attr, jl, drug, 200],
  ],
])('%s', (_what, buff, act, gives) => {
  const bout = new Bout();
  bout.lay(buff, bout.hero, bout.foe);
  expect(act(bout)).toEqual(gives);
});

it('59 bleeds by the second, within bounds that the caster sets', () => {
  const bout = new Bout({ hp: 100_000 }, { atk: 100 });
  // The upper bound is 20 times the caster's attack of 100, so a second costs 2,000 at most. Two
  // full seconds lie in 2.5, which leaves 96,000.
  bout.lay({ type: 59, addAttr: [5000, 2_000_000, 300_000] }, bout.hero, bout.foe);
  expect(bout.run(2.5).hero.hp).toBe(96_000);
  // With the caster dead the bleeding stops, and two more seconds cost nothing.
  bout.foe.hp = 0;
  expect(bout.run(2).hero.hp).toBe(96_000);
});

it('217 makes enemies vulnerable in fights between players alone', () => {
  const dealt = [1, 2].map(fType => {
    const bout = new Bout();
    bout.field.fType = fType;
    bout.lay({ type: 217, addAttr: [20_000] });
    return strike(bout);
  });
  expect(dealt).toEqual([1000, 1200]);
});

it.each([
  [2, ice],
  [3, noweapon],
  [4, cm_debuff],
  [1, xy],
])('222 may control the struck (kind %i)', (kind, type) => {
  const { hero, foe } = new Bout();
  // No buff is laid for this kind: the trigger gets the row itself, along with the striker and the
  // struck.
  const trigger = (chance: number) =>
    rowTriggers[222]?.trigger(hero, foe, buffRow({ type: 222, addAttr: [chance, kind, 150_000] }));
  // A chance of -1 cannot be met by any draw, and 100,000 cannot be missed. Failing first on the
  // same foe shows that the one control found later comes from the second call.
  trigger(-1);
  expect(foe.getAllBuff()).toEqual([]);
  trigger(100_000);
  expect(foe.getAllBuff().map(buff => [buff.__skillBuff.type, buff.time])).toEqual([[type, 1.5]]);
});

it('225 lays other buffs, then rests; a draw that equals its chance fails', () => {
  useBuffRows({ type: jl, key: 1 }, { type: mk, key: 2 });
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const bout = new Bout();
  const { field, foe } = bout;
  // Key 3 has no row among those given, and it is passed over: only jl and mk arrive.
  const source = bout.lay({ type: 225, addAttr: [[1, 3, 2], 100_000, 2] });
  const laid = (seconds: number) => {
    strike(bout.run(seconds));
    return typesOf(foe);
  };
  // The draw is made equal to the chance of 100,000, which must not be enough. The failure starts
  // no rest either, since the next strike, at the same moment, lays both buffs.
  const draws = vi.spyOn(field.random, 'seedRandom').mockReturnValue(100_000);
  expect(laid(0)).toEqual([]);
  draws.mockRestore();
  expect([laid(0), laid(1), laid(1)]).toEqual([
    [jl, mk],
    [jl, mk],
    [jl, mk, jl, mk],
  ]);
  // Without the third value the row is incomplete. The two seconds let the rest pass, so that the
  // strike reaches the check; the message is the first one logged, so the missing key 3 caused
  // none.
  source.values = [[1], 100_000];
  laid(2);
  expect(error.mock.calls[0]?.[0]).toContain('Buff225:配置错误');
});
