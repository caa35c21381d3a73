/*
 * Lays a numbered buff, lets a small fight go on and compares what can be measured afterwards:
 * harm, health, cooldowns, shields or the buffs laid. The table builds a new SkillBout for each
 * case, so no count or rest carries over to the next one. The tests below it take a plain Bout and
 * either let a poison run or call a row trigger directly. The expected numbers rest on an attack
 * of 1000, a greatest health of 10,000 and ratios in units of 100,000.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { IconType } from '../../effects/tip-kinds';
import { Bout, type BuffFields, buffRow, skillOf, times, typesOf, useBuffRows } from '../../testing/bout';
import type { FSkillData } from '../../units/casts/f-skill-data';
import { FightEvent } from '../buff-hooks';
import { BuffType } from '../buff-type';
import { rowTriggers } from './index';

const { drug, lx, ice, shield, jl, attr, mk } = BuffType;

// Runs after a failed test too, so a spy does not outlive the test that set it.
afterEach(() => vi.restoreAllMocks());

/** A hero with two skills that cool for 10 seconds; the first one has the buff. */
class SkillBout extends Bout {
  /**
   * Three segments of 100 % each: whichever is asked for, a hit takes 1000 until a buff changes
   * that.
   */
  readonly skill = skillOf({ skillCd: 10, harmRatio: [100_000, 100_000, 100_000] });
  readonly other = skillOf({ Id: 2, skillCd: 10 });

  constructor(buff: BuffFields) {
    super();
    this.hero.setSkills([this.other, this.skill]);
    // Buffs compare skills by identity, so this has to be the very object that the tests hit with;
    // an equal copy would count as foreign.
    this.lay(buff).skillData = this.skill;
  }

  cast(skill = this.skill): void {
    this.hero.useSkillBuff(skill);
  }

  /** Health that one hit of a skill takes. */
  hit(skill = this.skill, segment = 0): number {
    const { hp } = this.foe;
    // Changes the foe in place, so the health before it has to be read first. What a shield takes
    // does not show in the difference.
    this.hero.hitBySkill(skill, this.foe, segment, 0);
    return hp - this.foe.hp;
  }

  summon(): void {
    this.hero.callMonster(this.skill);
  }

  blow(damage: number): number {
    // The foe is named as the attacker, so what answers a blow turns against him: 707 takes its
    // toll from his health.
    return this.hero.dedHp(damage, IconType.none, 0, this.foe);
  }
}

/** Two poisons and a bleeding, for ever. */
const hurtFoe = (bout: Bout) => {
  // The expectations count on three sufferings, the two poisons apart: 704 heals 3 * 100 by them.
  for (const type of [drug, drug, lx]) bout.lay({ type, addAttr: [0] }, bout.foe);
};

const cooling = ({ skill, other }: SkillBout) => [skill.time, other.time];

it.each<[what: string, buff: BuffFields, act: (bout: SkillBout) => unknown, gives: unknown]>([
  [
    '700 freezes who suffers',
    { type: 700, addAttr: [2] },
    bout => {
      bout.hit();
      // Taken before the foe suffers from anything: a hit by itself must leave no buff on him.
      const before = typesOf(bout.foe);
      hurtFoe(bout);
      bout.hit(bout.other);
      bout.hit();
      return [before, bout.foe.getAllBuffByType(ice).map(({ time }) => time)];
    },
    [[], [2]],
  ],
  [
    '701 shields one victim of a hit',
    { type: 701, addAttr: [10_000], sustainTime: 5 },
    bout => {
      const { hero, foe, skill } = bout;
      hurtFoe(bout);
      const buff = hero.getBuffByType(701)!;
      // The second call belongs to the same hit and must add nothing, hence one shield until
      // resetTrigger opens the next hit.
      times(2, () => buff.trigger(skill, foe));
      const first = foe.getAllBuffByType(shield).length;
      buff.resetTrigger();
      buff.trigger(skill, foe);
      return [first, foe.getAllBuffByType(shield).map(({ shieldValue, time }) => [shieldValue, time])];
    },
    [1, times(2, () => [1000, 5])],
  ],
  [
    '702 hurts sufferers more, up to a point',
    { type: 702, addAttr: [20_000, 50_000] },
    bout => {
      const before = bout.hit();
      hurtFoe(bout);
      // Three sufferings at 20,000 would make 1600, but the second value stops the gain at 50,000,
      // hence 1500. The other skill gains nothing.
      return [before, bout.hit(), bout.hit(bout.other)];
    },
    [1000, 1500, 1000],
  ],
  [
    '703 makes its skill ready sooner by an event, then rests',
    { type: 703, addAttr: [FightEvent.hurt, 20_000, 3] },
    bout => {
      bout.cast();
      bout.skill.useSkill();
      bout.other.useSkill();
      // No time passes between the blows, so the second one meets the rest of 3 seconds: a fifth
      // of 10 seconds comes off once, which leaves 8.
      times(2, () => bout.blow(1));
      return cooling(bout);
    },
    [8, 10],
  ],
  [
    '704 heals by sufferings',
    { type: 704, addAttr: [10_000] },
    bout => {
      bout.hero.hp = 1000;
      bout.hit();
      hurtFoe(bout);
      bout.hit();
      return bout.hero.hp;
    },
    1300,
  ],
  [
    '705 shortens the cooldown with each creature',
    { type: 705, addAttr: [10_000, 15_000] },
    bout => times(3, () => [bout.summon(), bout.skill.skillTimeJS][1]),
    [1, 1.5, 1.5],
  ],
  [
    '707 takes health for blows, within bounds, twice',
    { type: 707, addAttr: [FightEvent.hurt, 2, 1000, 100_000, 50_000] },
    bout => {
      // The share is 10,000 * 1 % = 100, below the least of half the attack, so each toll is 500.
      // The third blow finds the count of 2 used up, and 9000 remain.
      times(3, () => bout.blow(1));
      return bout.foe.hp;
    },
    9000,
  ],
  [
    '708 raises the first hit alone',
    { type: 708, addAttr: [200_000] },
    bout => [bout.hit(bout.other), ...[0, 1, 2, 0].map(segment => bout.hit(bout.skill, segment))],
    [1000, 2000, 1000, 1000, 1000],
  ],
  [
    '709 raises its skill',
    { type: 709, addAttr: [150_000] },
    bout => [bout.hit(), bout.hit(bout.other)],
    [1500, 1000],
  ],
  [
    '710 raises it with each creature',
    { type: 710, addAttr: [10_000, 15_000] },
    bout => times(3, () => [bout.summon(), bout.hit()][1]),
    [1100, 1150, 1150],
  ],
  [
    '711 raises it by events, with a rest',
    { type: 711, addAttr: [FightEvent.hurt, 10_000, 15_000, 3] },
    bout => [0, 1, 2, 3].map(seconds => [bout.run(seconds).blow(1), bout.hit()][1]),
    [1100, 1100, 1150, 1150],
  ],
  [
    '712 calls a small creature after the next one',
    { type: 712, addAttr: [50_000] },
    bout => {
      // Has to be set before the summoning. The first recorded call is the test's own and is cut
      // off below; the one left came from the buff.
      const calls = vi.spyOn(bout.hero, 'callMonster');
      bout.summon();
      bout.run(1);
      return calls.mock.calls.slice(1).map(([skill, ...rest]) => [skill === bout.skill, ...rest]);
    },
    [[true, 0.5, 0.4]],
  ],
  [
    '715 adds to the harm that others did',
    { type: 715, addAttr: [2, 1, 77, 5] },
    bout => {
      // The third value of the buff is the key 77, so a row with that key has to be there before
      // the hit.
      useBuffRows({ type: jl, key: 77 });
      for (const target of [1, 4, 4, 5]) bout.lay({ type: mk, target, addAttr: [0] }, bout.foe);
      bout.hit();
      return bout.foe.getAllBuffByType(jl).length;
    },
    2,
  ],
  [
    '716 tears after three hits, once',
    { type: 716, addAttr: [3, 20_000, 150_000, 50_000] },
    bout => times(4, () => bout.hit()),
    [1000, 1000, 2500, 1000],
  ],
  [
    '717 shields by the creatures called so far',
    { type: 717, addAttr: [2, 10_000, 30_000] },
    bout => {
      // Three creatures at 10,000 for every two make 15,000, a shield of 1500. The cast of the
      // other skill adds none.
      times(3, () => bout.summon());
      bout.cast(bout.other);
      bout.cast();
      // Enough to pass the third value: the share stops at 30,000, which gives 3000.
      times(7, () => bout.summon());
      bout.cast();
      return bout.hero.getAllBuffByType(shield).map(({ shieldValue }) => shieldValue);
    },
    [1500, 3000],
  ],
  [
    '718 makes the others ready sooner by a critical hit',
    { type: 718, addAttr: [FightEvent.skillCrit, 150_000, 4] },
    bout => {
      bout.skill.useSkill();
      bout.other.useSkill();
      const before = bout.hit();
      // From here on the hit is critical: it takes 1500 and brings the other skill from 10 seconds
      // to 6, while its own cooldown stays at 10.
      bout.lay({ type: attr, attr: [28], addAttr: [100_000] });
      return [before, bout.hit(), ...cooling(bout)];
    },
    [1000, 1500, 10, 6],
  ],
  [
    '719 strikes shields first',
    { type: 719, addAttr: [50_000, 20_000] },
    bout => {
      // Without a shield the second value still counts: 1000 * 1.2 = 1200.
      const before = bout.hit();
      bout.lay({ type: shield, shieldType: 1, addAttr: [10_000, 1, -1] }, bout.foe);
      // The shield of 1,000 has lost half of itself when the hit of 1,200 comes.
      return [before, bout.hit()];
    },
    [1200, 700],
  ],
  [
    '724 raises it with each use',
    { type: 724, addAttr: [10_000, 5000, 30_000] },
    bout => times(5, () => [bout.cast(), bout.hit()][1]),
    [1150, 1200, 1250, 1300, 1300],
  ],
  [
    '725 raises it with all skills, in parts of a step',
    { type: 725, addAttr: [0, 10_000, 4, 50_000] },
    bout => {
      times(3, () => bout.cast(bout.other));
      // A skill of type 5 does not count. With it the step of four uses would be full and give
      // 1100; three uses give three quarters of 10,000, hence 1075.
      bout.cast(skillOf({ type: 5 }));
      return [bout.hit(), bout.hit(bout.other)];
    },
    [1075, 1000],
  ],
  [
    '728 shortens the cooldown with buffs of some kinds',
    { type: 728, addAttr: [[77, 78], 10_000, 15_000] },
    bout =>
      [77, 1, 78].map(key => {
        // Key 1 is not in the list and changes nothing. Keys 77 and 78 together would take 2 of 10
        // seconds, but the last value allows 1.5.
        bout.lay({ type: jl, key, addAttr: [0] }, bout.foe, bout.hero);
        return bout.skill.skillTimeJS;
      }),
    [1, 1, 1.5],
  ],
  [
    '729 raises it from the first creature on',
    { type: 729, addAttr: [10_000, 5000, 18_000] },
    bout => [bout.hit(), ...times(2, () => [bout.summon(), bout.hit()][1])],
    [1000, 1150, 1180],
  ],
])('%s', (_what, buff, act, gives) => expect(act(new SkillBout(buff))).toEqual(gives));

it('723 changes what poison does', () => {
  const bout = new Bout();
  bout.lay({ type: 723, addAttr: [150_000] });
  bout.lay({ type: drug, addAttr: [20_000], sustainTime: 2 }, bout.hero, bout.foe);
  // Long enough for one tick: a fifth of the attack is 200, and 150 % of that is 300.
  expect(bout.run(1.1).hero.hp).toBe(9700);
});

it('706 makes the first skill ready sooner that calls a creature', () => {
  const { hero } = new Bout();
  const skills = [0, 9, 9, 9].map(monsterId => skillOf({ monsterId, skillCd: 10 }));
  hero.setSkills(skills);
  for (const skill of skills) skill.useSkill();
  // This one calls a creature but is ready already, so it is passed over. The next one loses 30 %
  // of 10 seconds, and the last keeps its 10.
  skills[1]!.time = 0;
  rowTriggers[706]?.trigger(hero, buffRow({ type: 706, addAttr: [30_000], target: 6 }));
  expect(skills.map(({ time }: FSkillData) => time)).toEqual([10, 0, 7, 10]);
});

it('721 turns two gifts of the caster to himself into harm', () => {
  const bout = new Bout();
  const { hero, foe } = bout;
  // Four gifts of 10 % raise the attack to 1400. The one with target 4 is no gift to himself and
  // stays; two of the other three go, which leaves 1200.
  for (const target of [4, 1, 1, 1]) bout.lay({ type: attr, attr: [6], addAttr: [10_000], target });
  const row = buffRow({ type: 721, attr: [6], addAttr: [2, -5000, 3] });
  rowTriggers[721]?.trigger(hero, foe, row);
  bout.run(0);
  expect([hero.attr.fin_atk, foe.attr.fin_atk]).toEqual([1200, 900]);
  // The harm of twice 5 % lasts for the third value, 3 seconds, and then the foe has his 1000
  // back.
  expect(bout.run(3.1).foe.attr.fin_atk).toBe(1000);
});

it('722 may lay buffs that chance picks', () => {
  useBuffRows({ type: jl, key: 1 }, { type: mk, key: 2 });
  const { hero, foe, field } = new Bout();
  const trigger = (chance: number) =>
    rowTriggers[722]?.trigger(hero, foe, buffRow({ type: 722, addAttr: [chance, 3, [1, 2]] }));
  // No draw is as low as -1, so nothing may be laid.
  trigger(-1);
  expect(typesOf(foe)).toEqual([]);
  const draws = vi.spyOn(field.random, 'seedRandom');
  // The first draw passes the chance of 0, the other three pick from the list: 1 takes its last
  // key, 0 its first, hence mk, jl, mk.
  for (const draw of [0, 1, 0, 1]) draws.mockReturnValueOnce(draw);
  trigger(0);
  expect(typesOf(foe)).toEqual([mk, jl, mk]);
});
