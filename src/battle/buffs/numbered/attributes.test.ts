/*
 * Plays short bouts with one buff laid on the hero and compares what its attributes and health
 * become. Most cases stand in one table, whose actions run on a bout that already bears the buff;
 * the cases that need a special caster, a special bearer or a paused field build theirs below.
 * Time passes only through run, so the order of runs, blows and readings decides each result.
 * Shares count in hundred-thousandths: 50,000 on an attack of 1,000 gives 1,500.
 */
import { expect, it } from 'vitest';
import { AttrNames } from '#state/public-def/attributes';
import { Bout, type BuffCase, boutWith, skillOf } from '../../testing/bout';
import { BuffType } from '../buff-type';

const { atk, def, atk_bonus, hp_bonus, cri } = AttrNames;
const { attr, jx, jx_buff } = BuffType;

/** Attack and defence; without buffs they are 1,000 and 0. */
const strength = ({ hero }: Bout) => {
  // The sum must be made anew before reading. The tick of Buff208, for one, changes only the
  // buff's own field, and without this call the old attack would be read.
  hero.calBuffsAttr1();
  return [hero.attr.fin_atk, hero.attr.fin_def];
};

/**
 * The seconds add up, because each run goes on from the last. For 208 the arguments 1, 2, 2, 2, 2
 * read at 1, 3, 5, 7 and 9 seconds: its share falls from 50,000 by 10,000 every two seconds and
 * stops at 20,000, hence 1,500 down to 1,200 twice.
 */
const attackAfter = (bout: Bout, ...seconds: number[]) => seconds.map(each => strength(bout.run(each))[0]);

// A case holds its title, the row to lay, what to do and what that must return. Each gets a fresh
// bout, so nothing carries over between cases.
it.each<BuffCase>([
  [
    '206: in need, then after a rest',
    { type: 206, attr: [atk_bonus, def], addAttr: [50_000, 20_000, 500, 5, 10_000, 3, 0, 20] },
    bout => {
      const { hero } = bout;
      const blow = (damage: number) => {
        hero.dedHp(damage);
        return strength(bout);
      };
      // From 10,000 the first blow leaves 6,000, which changes nothing; the second leaves 4,000,
      // and the boost comes.
      const before = [blow(4000), blow(2000)];
      // Six seconds outlast the boost, and the healing has by then brought 4,000 up to 7,000.
      bout.run(6);
      const healed = hero.hp;
      // The blow of 3,000 brings health down to 4,000 again, but the buff still rests, so the
      // strength stays plain.
      const later = [strength(bout), blow(3000)];
      // With 15 seconds more, 21 have passed since the boost began, and a single point of damage
      // is enough to bring it back. The && only puts the run before the blow.
      return [...before, healed, ...later, bout.run(15) && blow(1)];
    },
    [[1000, 0], [1200, 500], 7000, [1000, 0], [1000, 0], [1200, 500]],
  ],
  [
    '216: by critical hits, not at once',
    { type: 216, addAttr: [atk_bonus, 30_000, 2, 0, 3] },
    bout => {
      // A chance of 100,000 makes the hero's blows critical, so the case does not hang on luck.
      bout.lay({ type: attr, attr: [cri], addAttr: [100_000] });
      return [0, 2, 3.1].map(seconds => {
        bout.run(seconds);
        // Read before the blow as well, to show that the boost of the round before has run out:
        // after 3.1 seconds the attack is back at 1,000 and then rises to 1,300 again.
        const before = strength(bout)[0];
        bout.hero.hitTarget(bout.foe, 0.1, 0, null);
        return [before, strength(bout)[0]];
      });
    },
    [
      [1000, 1000],
      [1000, 1300],
      [1000, 1300],
    ],
  ],
  [
    '208: less and less',
    { type: 208, attr: [atk_bonus], addAttr: [50_000, 2, 10_000, 20_000] },
    bout => attackAfter(bout, 1, 2, 2, 2, 2),
    [1500, 1400, 1300, 1200, 1200],
  ],
  ...[21_001, 21_101].map(
    (type): BuffCase => [
      `${type}: two at once, for as long as it lasts`,
      { type, attr: [atk_bonus, def], addAttr: [50_000, 70] },
      bout => [strength(bout), bout.hero.getBuffByType(type)?.remove(), strength(bout)],
      [[1500, 70], undefined, [1000, 0]],
    ],
  ),
  [
    '224: another pair after 20 seconds, and healing by damage in the first 3, up to half of the attack',
    { type: 224, attr: [atk_bonus, def, atk_bonus, def], addAttr: [10_000, 500, 20_000, 50_000, 3] },
    bout => {
      const { hero, foe } = bout;
      hero.hp = 1000;
      const heal = () => {
        hero.hitTarget(foe, 1, 0, null);
        return hero.hp;
      };
      // Blows of 1,100 heal a fifth, 220 each. The third adds only 60, because 500 in all is the
      // most, half of the attack of 1,000 without buffs.
      const healed = [heal(), heal(), heal()];
      return [healed, strength(bout), strength(bout.run(20))];
    },
    [
      [1220, 1440, 1500],
      [1100, 500],
      [1200, 50_000],
    ],
  ],
  [
    '304: from the slain, two at most',
    { type: 304, attr: [atk, def], addAttr: [10_000, 50_000, 2] },
    bout => {
      // The foe has no defence of its own, so it gets 40 to make the second share visible: half of
      // it gives 20 for each of the slain.
      bout.foe.attr.fin_def = 40;
      return [1, 2, 3].map(() => {
        // Called directly, so the same foe can count as slain three times; the third adds nothing.
        bout.hero.getBuffByType(304)?.exBuff304(bout.foe);
        return strength(bout);
      });
    },
    [
      [1100, 20],
      [1200, 40],
      [1200, 40],
    ],
  ],
  [
    '305: less with each blow, down to the least',
    { type: 305, attr: [atk_bonus], addAttr: [30_000, 10_000, 10_000] },
    bout => [strength(bout)[0], ...[1, 2, 3].map(() => bout.hero.dedHp(1) && strength(bout)[0])],
    [1300, 1200, 1100, 1100],
  ],
  [
    '305: stops at the least also when the steps do not lead there',
    { type: 305, attr: [atk_bonus], addAttr: [30_000, 20_000, 0] },
    bout => [1, 2, 3].map(() => bout.hero.dedHp(1) && strength(bout)[0]),
    [1100, 1000, 1000],
  ],
  [
    '33: two grow each second, until the first has passed its most',
    { type: 33, attr: [atk_bonus, def], addAttr: [3000, 2000, 10_000] },
    bout => [0.5, 1, 1, 1, 1, 1].map(seconds => strength(bout.run(seconds))),
    [
      [1000, 0],
      [1030, 2000],
      [1060, 4000],
      [1090, 6000],
      [1120, 8000],
      [1120, 8000],
    ],
  ],
  [
    '47: one grows each second',
    { type: 47, attr: [atk_bonus], addAttr: [3000, 6000] },
    bout => attackAfter(bout, 0.5, 1, 1, 1),
    [1000, 1030, 1060, 1060],
  ],
  [
    '34: so do the attribute and the speed of attacks',
    { type: 34, attr: [atk_bonus], addAttr: [10_000, 20_000] },
    bout => [attackAfter(bout, 1, 1, 1), bout.hero.getBuffByType(34)?.atkSpd],
    [[1100, 1200, 1200], 1.2],
  ],
  [
    '60: health, for the time that its values end with',
    { type: 60, attr: [atk], addAttr: [20_000, 30_000, 4], sustainTime: 1 },
    bout => [3, 2].map(seconds => bout.run(seconds).hero.attr.fin_hp),
    [12_000, 10_000],
  ],
  [
    '603: after three uses of one skill',
    { type: 603, attr: [atk_bonus, def], addAttr: [7, 3, 50_000, 20, 10] },
    bout => {
      const use = (Id: number) => {
        bout.hero.useSkillBuff(skillOf({ Id, type: 1 }));
        return strength(bout)[0];
      };
      // The use of skill 8 neither counts nor breaks the count: the attack rises with the third
      // use of skill 7, the fourth use in all. The boost lasts 10 seconds, so 10.1 more end it.
      return [[7, 8, 7, 7, 7].map(use), strength(bout), strength(bout.run(10.1))];
    },
    [
      [1000, 1000, 1000, 1500, 1500],
      [1500, 20],
      [1000, 0],
    ],
  ],
  ...[111, 220, 501].map(
    (type): BuffCase => [
      `${type}: those of its row`,
      { type, attr: [atk_bonus, hp_bonus], addAttr: [50_000, 10_000] },
      ({ hero }) => [hero.attr.fin_atk, hero.attr.fin_hp],
      [1500, 11_000],
    ],
  ),
])('strengthens %s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

// The columns after the title are the price in the row, the bearer's lifePerc and the health left
// once the buff has ended.
it.each([
  ['costs its bearer the life', 1, 0, 0],
  ['leaves a last point to who cannot die', 1, 1, 1],
  ['may cost nothing', 0, 0, 10_000],
])('50101 %s', (_what, price, lifePerc, left) => {
  const bout = new Bout();
  bout.hero.lifePerc = lifePerc;
  bout.lay({ type: 50_101, attr: [atk_bonus], addAttr: [price, 0, 80_000], sustainTime: 2 });
  expect(strength(bout)).toEqual([1800, 0]);
  // The price falls due when the two seconds are over. The run stands first in the list, so the
  // attack is read after the boost has gone.
  expect([bout.run(2.1).hero.hp, strength(bout)[0]]).toEqual([left, 1000]);
});

// The price of 1 would take the life, but the buff is removed while the field is paused, so health
// stays at 10,000.
it('50101 costs nothing between two fights', () => {
  const { field, hero } = boutWith({ type: 50_101, attr: [atk_bonus], addAttr: [1, 0, 1] });
  field.pause = true;
  hero.clearBuff();
  expect([hero.hp, hero.getAllBuff()]).toEqual([10_000, []]);
});

// By its values a blow of 1,000 would heal 400 out of a store of 600. A balance of 2 halves both,
// so the blows give 200, 100 and then nothing.
it('221 heals by damage out of its store, which counts the balance between players', () => {
  const bout = new Bout({ PVPrectify: 2 });
  const { hero, foe } = bout;
  bout.lay({ type: 221, attr: [atk_bonus, def], addAttr: [0, 90, 40_000, 60_000, 5] });
  hero.hp = 1000;
  const healed = [1, 2, 3].map(() => hero.hitTarget(foe, 1, 0, null) && hero.hp);
  expect([healed, strength(bout)[1], strength(bout.run(5.1))[1]]).toEqual([[1200, 1300, 1300], 90, 0]);
});

it('63 gives a stack for each skill, three at a time', () => {
  const bout = boutWith({ type: jx, key: 5, addAttr: [10, 5000, 3000, 3] });
  const stacksAfter = (seconds: number) => {
    bout.run(seconds).hero.useSkillBuff(skillOf({ type: 1 }));
    return bout.hero.getAllBuffByType(jx_buff);
  };
  // The skills fall at 0, 4, 8, 9 and 10.5 seconds. The one at 9 cannot raise the count above
  // three, and by 10.5 the stack of the first, which lasts 10, is over.
  expect([0, 4, 4, 1, 1.5].map(seconds => stacksAfter(seconds).length)).toEqual([1, 2, 3, 3, 3]);
  // The first has gone, and with it what it gave.
  const { attr } = bout.run(0).hero;
  // Three stacks of 5,000 make 15% more attack, and three of 3,000 make 9,000 cri.
  expect([attr.fin_atk, attr.cri]).toEqual([1150, 9000]);
});

it.each([
  [20601, [atk_bonus, def], [0, 1000, 1000, 5, 1000, 3]],
  [21601, [], [atk_bonus, 1000, 0, 0, 3]],
])('what %i changes is the own doing of its bearer, whoever has laid it', (type, attr, addAttr) => {
  const bout = new Bout();
  // The foe is the caster here, which makes the buff itself a debuff on the hero.
  bout.lay({ type, attr, addAttr }, bout.hero, bout.foe);
  const [first, ...others] = bout.hero.getAllBuff().map(buff => buff.isDebuff());
  // The length is checked too, since without any children the last test would hold for nothing.
  expect([first, others.length > 0, others.includes(true)]).toEqual([true, true, false]);
});
