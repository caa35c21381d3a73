/*
 * Checks the common state buffs in a running fight: how they overlap, when they end and what they
 * leave behind. The cases of the table start with their buff already on the hero, and many sample
 * the fight at several moments, because the order in which buffs end matters as much as their
 * effect. The tests after it need another setup, such as a caster with a buff of his own or a hero
 * who regenerates.
 */
import { expect, it } from 'vitest';
import { AttrNames } from '#state/public-def/attributes';
import { Bout, type BuffCase, boutWith, skillOf } from '../../testing/bout';
import { StatusType } from '../../units/unit-kinds';
import { BuffType } from '../buff-type';

const { ice, xy, jg, ycjc, add_hp, move, dreamscape_debuff, pgewsh } = BuffType;
const { atk_bonus, def } = AttrNames;

const isHeld = ({ hero }: Bout) => hero.currentState === StatusType.ice;

it.each<BuffCase>([
  [
    'a stun ends when a freeze goes on, which alone holds then',
    { type: xy, sustainTime: 1 },
    bout => {
      bout.lay({ type: ice, sustainTime: 2 });
      // Looks at 0.5, 1.5 and 2.5 seconds. The stun is over at 1, but its exit finds the freeze
      // and does not restore the hero; the freeze does so at 2.
      return [0.5, 1, 1].map(seconds => isHeld(bout.run(seconds)));
    },
    [true, true, false],
  ],
  [
    'whoever is rooted stays until the last root has gone',
    { type: jg, sustainTime: 1 },
    bout => {
      const { hero } = bout;
      bout.lay({ type: jg, sustainTime: 2 });
      return [0.5, 1, 1].map(seconds => {
        bout.run(seconds);
        // Asked anew after each step, as a rooted hero does not set out. The first root leaves
        // isJg set because the second one still lasts.
        hero.moveTo({ x: 100, y: 0, z: 0 }, 1);
        return hero.currentState === StatusType.run;
      });
    },
    [false, false, true],
  ],
  [
    'a slow is over when its time is, also below another one',
    { type: move, addAttr: [-30_000], sustainTime: 2 },
    bout => {
      const speeds = [bout.hero.speedRef];
      // Goes on from 2.8, that is 4 * 0.7, and halves it to 1.4. When the first slow ends, this
      // one is reckoned again from 4, which gives 2, and its own end brings back 4.
      bout.run(1).lay({ type: move, addAttr: [-50_000], sustainTime: 2 });
      speeds.push(bout.hero.speedRef);
      for (let i = 0; i < 2; i++) speeds.push(bout.run(1.1).hero.speedRef);
      return speeds;
    },
    [2.8, 1.4, 2, 4],
  ],
  [
    'healing over time',
    { type: add_hp, addAttr: [10_000, 3], sustainTime: 50 },
    bout => {
      bout.hero.hp = 1000;
      // The second value replaces the row's 50 seconds by 3, so three ticks of 1000 come, however
      // long the fight runs.
      return bout.run(9).hero.hp;
    },
    4000,
  ],
  [
    'a bundle gives attributes and speed',
    { type: 22, attr: [atk_bonus], addAttr: [50_000], sustainTime: 2 },
    bout => {
      const { hero } = bout;
      const during = [hero.attr.fin_atk, hero.speedRef];
      bout.run(2.1);
      return [...during, hero.attr.fin_atk, hero.speedRef];
    },
    [1500, 6, 1000, 4],
  ],
  [
    'a bundle gives each attribute by itself and takes all of them back',
    { type: 23, attr: [atk_bonus, def], addAttr: [50_000, 30] },
    bout => {
      const { hero } = bout;
      // Three buffs: the bundle and one for each of its two attributes. Removing the bundle has to
      // take the others along.
      const during = [hero.attr.fin_atk, hero.attr.fin_def, hero.getAllBuff().length];
      hero.getBuffByType(23)?.remove();
      bout.run(0);
      return [...during, hero.attr.fin_atk, hero.getAllBuff().length];
    },
    [1500, 30, 3, 1000, 0],
  ],
  [
    'a dream slows attacks and weakens healing while it lasts',
    { type: dreamscape_debuff, addAttr: [0, 30_000, 40_000], sustainTime: 1 },
    bout => {
      const { hero } = bout;
      hero.hp = 1000;
      // The third value takes 40 % off the healing, so 600 of 1000 arrive.
      hero.addHp(1000);
      const during = [hero.hp, hero.attr.spd_bonus];
      return [...during, bout.run(1.1).hero.attr.spd_bonus];
    },
    [1600, -30_000, 0],
  ],
  [
    'a round of attacks is as long as its row says, and begins anew after the strong one',
    { type: pgewsh, addAttr: [3, 100_000] },
    ({ hero, foe }) => {
      // A giver may change the values, but the round is read from the row: the fourth attack is
      // the strong one, although the first value is 0 here.
      hero.getBuffByType(pgewsh)!.values = [0, 100_000];
      return [1, 2, 3, 4, 5].map(() => {
        // Counts the attack, so it has to come before the hit that asks whether this is the strong
        // one.
        hero.useSkillBuff(skillOf({ type: 5 }));
        return hero.hitTarget(foe, 1, 0, null);
      });
    },
    [1000, 1000, 1000, 2000, 1000],
  ],
  [
    'an aura weakens the enemies',
    { type: 223, attr: [atk_bonus], addAttr: [-20_000] },
    bout => {
      // The buff itself only lasts; the field does the weakening and has to be told to.
      bout.field.exBuff223();
      return [bout.run(0).foe.attr.fin_atk, bout.hero.attr.fin_atk];
    },
    [800, 1000],
  ],
])('%s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

it('heals at once by a row without a time', () => {
  const bout = new Bout();
  bout.hero.hp = 1000;
  bout.lay({ type: add_hp, addAttr: [10_000], sustainTime: 0 });
  // The second number shows that no tick follows the healing at once.
  expect([bout.hero.hp, bout.run(3).hero.hp]).toEqual([2000, 2000]);
});

it.each([
  ['a freeze', { type: ice, sustainTime: 3 }, 4.5],
  ['a slow', { type: move, addAttr: [-1], sustainTime: 3 }, 4.5],
  ['no haste', { type: move, addAttr: [1], sustainTime: 3 }, 3],
  ['no stun', { type: xy, sustainTime: 3 }, 3],
  ['nothing without an end', { type: ice }, -1],
])('some casters lengthen %s', (_what, control, time) => {
  const bout = new Bout();
  // Lies on the foe because the caster's buff decides, not the bearer's. A chance of 100 % makes
  // the draw certain, and 150,000 adds 1.5 seconds to 3.
  bout.lay({ type: ycjc, addAttr: [100_000, 150_000] }, bout.foe);
  expect(bout.lay(control, bout.hero, bout.foe).time).toBe(time);
});

it('regenerates each fight second while it lacks health', () => {
  const bout = new Bout({ rec: 2000, add_rec: 50_000 });
  bout.hero.hp = 9300;
  bout.field.setTimeScleX(1);
  // Each step brings 300: 2 % of 10,000, raised by half. The last one brings only 100, since
  // health stops at its greatest value.
  expect([0.6, 0.5, 1].map(seconds => bout.run(seconds).hero.hp)).toEqual([9600, 9900, 10_000]);
});
