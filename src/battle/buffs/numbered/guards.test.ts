/*
 * Plays small fights to check numbered buffs: a table row lays one buff on the hero, lets blows,
 * controls or time act on the bout, and compares a list of readings with the expected ones. The
 * bout changes as it is read, so the order of steps within an act is part of the test. The
 * expected numbers rest on 10_000 health and an attack of 1000 on either side, with 100_000 as the
 * whole of a share. Three single tests at the end cover a failing roll, the source of a duration
 * and a faulty row.
 */
import { expect, it, vi } from 'vitest';
import {
  Bout,
  type BuffCase,
  boutWith,
  buffRow,
  skillOf,
  strike,
  suffer,
  times,
  typesOf,
} from '../../testing/bout';
import { BuffType } from '../buff-type';

const { ice, xy, jg, js_1, myzm, my_buff, hf_buff, zh_shjs_buff, cxsf, buff99, attr, ct, drug, cm_debuff } =
  BuffType;

/**
 * The probe lays a real stun, and null means it was refused. A refusal can use up a guard, so how
 * often this is called matters.
 */
const isStunned = ({ hero, foe }: Bout) => hero.addBuff(foe, buffRow({ type: xy, sustainTime: 1 })) !== null;

it.each<BuffCase>([
  [
    '64 makes the weak immune to a blow, twice',
    { type: 64, addAttr: [50_000, 100_000, 0, 2] },
    bout => {
      // The first blow takes health from 6000 to 5000, exactly the half that counts as weak, so an
      // immunity is laid and the second does nothing. The third hurts again and brings the last
      // charge, which the fourth uses up.
      const blow = () => bout.foe.hitTarget(bout.hero, 1, 0, null);
      return [suffer(bout, 4000), blow(), blow(), blow(), blow(), typesOf(bout.hero)];
    },
    [4000, 1000, 0, 1000, 0, [64]],
  ],
  [
    '70 heals the weak once and takes a stun for them',
    { type: 70, addAttr: [50_000, 20_000, 1] },
    bout => {
      // Health falls to 4000 and a fifth of 10_000 comes back, hence 6000. The next 2000 bring no
      // healing, as the single charge is spent, but the guard laid with it still waits for the
      // first stun.
      suffer(bout, 6000);
      const healed = bout.hero.hp;
      suffer(bout, 2000);
      return [
        healed,
        bout.hero.hp,
        bout.hero.getAllBuffByType(hf_buff).length,
        isStunned(bout),
        isStunned(bout),
      ];
    },
    [6000, 4000, 1, false, true],
  ],
  [
    '71 answers two blows with shields, which stay until they are used up',
    { type: 71, addAttr: [100_000, 10_000, 2], shieldType: 1 },
    bout => [500, 400, 700, 900, 900].map(damage => suffer(bout.run(5), damage)),
    [500, 0, 100, 0, 800],
  ],
  [
    '73 protects the more, the more health is lost',
    { type: js_1, addAttr: [10_000, 2000] },
    bout =>
      [900, 100, 2500].map(damage => {
        // The damage adds up to 900, 1000 and 3500, which is 0, 1 and 3 full tenths of health at
        // 2000 each.
        suffer(bout, damage);
        return bout.run(0).hero.attr.all_avo;
      }),
    [0, 2000, 6000],
  ],
  [
    '74 saves from one lethal blow',
    { type: myzm, addAttr: [30_000] },
    bout => [suffer(bout, 9000), suffer(bout, 1000), bout.hero.hp, suffer(bout, 9000), bout.hero.hp],
    [9000, 0, 4000, 4000, 0],
  ],
  [
    '76 makes immune by the first control, also at full health',
    { type: 76, addAttr: [0, 3] },
    bout => [0, 2, 2].map(seconds => isStunned(bout.run(seconds))),
    [false, false, true],
  ],
  [
    '9601 makes immune while it lasts',
    { type: 9601, sustainTime: 2 },
    bout => [isStunned(bout), isStunned(bout.run(2.1))],
    [false, true],
  ],
  [
    '714 sends a control back for a second, once',
    { type: BuffType.buff714, addAttr: [1, 50_000] },
    bout => {
      const { hero, foe } = bout;
      // The control would last 9 seconds, so the 1 found on the foe shows that the returned one
      // has its own time. Half an attack, 500, comes with it.
      const control = () => hero.addBuff(foe, buffRow({ type: jg, sustainTime: 9 })) !== null;
      return [control(), foe.hp, foe.getBuffByType(jg)?.time, control()];
    },
    [false, 9500, 1, true],
  ],
  [
    '727 heals by the health that is lost',
    { type: 727, addAttr: [2, 10_000] },
    bout => {
      // A tenth of the missing health returns each time: 500 of 5000, then 450 of 4500.
      bout.hero.hp = 5000;
      return [1.1, 1].map(seconds => bout.run(seconds).hero.hp);
    },
    [5500, 5950],
  ],
  [
    '94 changes attributes without a picture',
    { type: 94, attr: [6], addAttr: [50_000] },
    ({ hero }) => hero.attr.fin_atk,
    1500,
  ],
  [
    '92 leaves its gain and its mark for their own time',
    { type: 92, addAttr: [7, 30_000], sustainTime: 5 },
    bout => {
      const { hero } = bout;
      // Taking the buff away early shows that gain and mark do not hang on it; they end after
      // their own 5 seconds.
      hero.getBuffByType(92)?.remove();
      return [hero.attr.crd, hero.getBuffByType(ct)?.values, bout.run(5.1).hero.attr.crd];
    },
    [30_000, [7], 0],
  ],
])('%s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

it.each<BuffCase>([
  [
    '67 poisons, one at a time',
    { type: 67, addAttr: [100_000, 20_000, 3] },
    bout => {
      times(2, () => strike(bout));
      // Health has to be read before the run, which changes this same foe. The poison then takes
      // 600, three times a fifth of the attack, although two strikes were made.
      const { hp } = bout.foe;
      return [typesOf(bout.foe), hp - bout.run(4).foe.hp];
    },
    [[drug], 600],
  ],
  [
    '68 silences by critical skills',
    { type: 68, addAttr: [2], sustainTime: 60 },
    bout => {
      const cast = () => bout.hero.hitTarget(bout.foe, 1, 0, skillOf());
      cast();
      const before = typesOf(bout.foe);
      // Only this attribute sets the second cast apart from the first. The silence ends within 2.1
      // seconds, so it lasts by the value 2 and not by the row's 60.
      bout.lay({ type: attr, attr: [28], addAttr: [100_000] });
      cast();
      return [before, typesOf(bout.foe), typesOf(bout.run(2.1).foe)];
    },
    [[], [cm_debuff], []],
  ],
  [
    '69 strikes back once more',
    { type: 69, addAttr: [50_000] },
    bout => {
      bout.lay({ type: attr, attr: [15, 12], addAttr: [100_000, 100_000] });
      // The foe does the striking, so its loss of 1500 comes from the answers to a single blow.
      bout.foe.hitTarget(bout.hero, 1, 0, null);
      return bout.foe.hp;
    },
    8500,
  ],
  [
    '75 freezes in the name of the frozen',
    { type: 75, addAttr: [100_000, 2] },
    bout => {
      times(2, () => strike(bout));
      return bout.foe.getAllBuffByType(ice).map(({ A, time }) => [A === bout.foe, time]);
    },
    [[true, 2]],
  ],
  [
    '91 makes every third attack a double hit',
    { type: 91, addAttr: [3] },
    bout => {
      bout.lay({ type: attr, attr: [13, 14], addAttr: [100_000, -100_000] });
      // The third strike is itself double, so it is counted before the check: 1, 2, 3 reaches the
      // value 3, then the count restarts at 0.
      return times(6, () => strike(bout));
    },
    [1000, 1000, 2000, 1000, 1000, 2000],
  ],
  [
    '95 makes every second attack pass the defence',
    { type: 95, addAttr: [2] },
    bout => {
      // The defence goes on the foe and takes 400 off a strike of 1000, unless the strike passes
      // it.
      bout.lay({ type: attr, attr: [3], addAttr: [400] }, bout.foe);
      return times(4, () => strike(bout));
    },
    [600, 1000, 600, 1000],
  ],
  [
    '8301 raises the blows of creatures',
    { type: zh_shjs_buff, addAttr: [100_000, 50_000] },
    bout => {
      const before = strike(bout);
      bout.hero.extends.isZhw = true;
      return [before, strike(bout)];
    },
    [1000, 1500],
  ],
  [
    '81 repeats so many skills',
    { type: cxsf, addAttr: [100_000, 50_000, 2] },
    ({ hero }) => {
      const buff = hero.getBuffByType(cxsf)!;
      // The list asks first and spends second, and keeps just the answer; the third time nothing
      // is left to spend.
      return times(3, () => [buff.checkBuff81(), buff.delBuff81()][0]);
    },
    [true, true, false],
  ],
  [
    '93 casts at once, then rests, twice in all',
    { type: buff99, addAttr: [100_000, [1], 5, 2] },
    bout => [0, 4, 1, 5].map(seconds => bout.run(seconds).hero.getBuffByType(buff99)?.isOk()),
    [true, false, true, false],
  ],
])('%s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));

// A chance of -1 makes the roll fail, so the full 1000 lands, yet the buff destroys itself.
it('6401 is used up also by a blow that it lets through', () => {
  const bout = boutWith({ type: my_buff, addAttr: [0, -1] });
  expect([bout.foe.hitTarget(bout.hero, 1, 0, null), typesOf(bout.hero)]).toEqual([1000, []]);
});

// The final argument 2 multiplies the time: 3 from the row gives 6, the giver's 2 gives 4. The
// row's own 9 plays no part.
it('6801 lasts as long as its giver says, else as its row', () => {
  const { hero, foe } = new Bout();
  const row = buffRow({ type: cm_debuff, sustainTime: 3, addAttr: [9] });
  expect([undefined, [2]].map(values => hero.addBuff(foe, row, values, 2)?.time)).toEqual([6, 4]);
});

it('93 tells of a row that is too short', () => {
  // Set before the buff is laid, so that the complaint is caught whenever it comes, and kept out
  // of the test's output.
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { hero } = boutWith({ type: buff99, addAttr: [100_000, [1]] });
  expect(hero.getBuffByType(buff99)?.isOk()).toBe(false);
  expect(error.mock.calls[0]?.[0]).toContain('buff配置错误:');
  error.mockRestore();
});
