import type { CObject } from '../units/c-object';
import type { FSkillData } from '../units/casts/f-skill-data';
import type { Buff } from './buff';
import type { BuffType } from './buff-type';
import type { BuffValues, SkillBuffRow } from './skill-buff-row';

/** What some triggers wait for; the codes stand in the values of their rows. */
export const FightEvent = {
  crit: 1,
  skillCrit: 2,
  doubleHit: 3,
  strikeBack: 4,
  dodge: 5,
  summon: 6,
  kill: 7,
  hurt: 8,
} as const;
export type FightEvent = (typeof FightEvent)[keyof typeof FightEvent];

/** Things to do for the struck unit, or because of it. */
type OnTarget<Name extends string> = Record<Name, (target: CObject) => void>;
type Act<Name extends string> = Record<Name, () => void>;
type Check<Name extends string> = Record<Name, () => boolean>;
/** Answers what to add to an amount of damage. */
type Extra<Name extends string> = Record<Name, (amount: number) => number>;
type SkillFactor<Name extends string> = Record<Name, (skill: FSkillData) => number>;
type TargetFactor<Name extends string> = Record<Name, (skill: FSkillData, target: CObject) => number>;
type SkillHit = Record<'trigger', (skill: FSkillData, target: CObject) => void>;
type SkillUse<Name extends string> = Record<Name, (skill: FSkillData) => void>;

/**
 * What units ask of buffs beside the operations that all have, by the kind of the buff. The class of a kind implements
 * its entry: `class Buff202 extends Buff implements HooksOf<202>`. `units/moments.ts` says when the kinds without a
 * name are called.
 */
export interface BuffHooks {
  // The unit is hurt
  [BuffType.shield]: { shieldValue: number; dedShield(attacker: CObject | null, damage: number): number };
  /** Answers the damage that is left. */
  [BuffType.myzm]: Extra<'exMyzmBuff'>;
  /** Answers whether the blow does nothing. */
  [BuffType.my_buff]: Check<'exMyBuff'>;
  [BuffType.ys_debuff]: Extra<'exYsDebuff'>;
  30: Check<'isOk'> & Act<'delBuffCount'>;
  64: Act<'exMyBuff'>;
  70: Act<'exHfBuff'>;
  71: Act<'exHdBuff'>;
  206: Check<'isOk'> & Act<'reset'>;
  305: Act<'delBuffCount'>;
  401: Act<'exBuff404'>;

  // A control comes
  [BuffType.buff714]: {
    trigger(source: CObject, row: SkillBuffRow, values: BuffValues | undefined, timeFactor: number): boolean;
  };
  [BuffType.hf_buff]: Act<'exHfBuff'>;
  76: Act<'exMkFsBuff'>;

  // The unit uses a skill or calls a creature
  [BuffType.jx]: Act<'exJxBuff'>;
  [BuffType.zhsd]: { bRatio: number };
  [BuffType.pgewsh]: { hitCount: number; isStrong: boolean };
  [BuffType.cxsf]: Check<'checkBuff81'> & Act<'delBuff81'>;
  [BuffType.buff99]: Check<'isOk'>;
  [BuffType.wwsf]: Check<'isOk'>;
  [BuffType.wwsf0]: Check<'isOk'>;
  [BuffType.buff705]: Act<'trigger'>;
  [BuffType.buff710]: Act<'trigger'>;
  [BuffType.buff712]: SkillUse<'trigger'>;
  [BuffType.buff717]: Act<'trigger'> & SkillUse<'trigger2'>;
  [BuffType.buff724]: SkillUse<'trigger'> & SkillFactor<'getDamage'>;
  [BuffType.buff725]: SkillUse<'trigger'> & SkillFactor<'getDamage'>;
  [BuffType.buff729]: Act<'trigger'> & SkillFactor<'getDamage'>;
  57: Act<'exPgzsBuff'>;
  603: { addCount(skillId: number): void };

  // A skill hits
  [BuffType.buff700]: SkillHit;
  [BuffType.buff701]: SkillHit & Act<'resetTrigger'>;
  [BuffType.buff702]: TargetFactor<'getAddDamage'>;
  [BuffType.buff704]: SkillHit;
  [BuffType.buff708]: SkillFactor<'trigger'>;
  [BuffType.buff715]: SkillHit;
  [BuffType.buff719]: TargetFactor<'trigger'>;
  62: OnTarget<'exYsBuff'>;
  68: OnTarget<'exCmBuff'>;
  202: Extra<'exJnDjBuff'>;
  303: Check<'isOk'> & Act<'delBuffCount'>;
  709: { getAddDamage(): number };
  716: OnTarget<'trigger'>;

  // The weapon hits
  67: OnTarget<'exLxBuff'>;
  75: OnTarget<'exBdBuff'>;
  91: Act<'exLjBuff'> & Check<'checkLjBuff'> & Act<'resetLjBuff'>;
  95: Act<'exWsfyBuff'> & Check<'checkWsfyBuff'> & Check<'resetWsfyBuff'>;
  /** Answers damage to be done beside the hit. */
  207: { isOk(target: CObject): number };
  302: Act<'delBuffCount'>;
  306: Check<'checkBuff306'>;

  // Anything hits
  [BuffType.zh_shjs_buff]: Extra<'exZhshjsBuff'>;
  [BuffType.buff224]: { exBuff224(dealt: number): void };
  69: OnTarget<'exFtBuff'>;
  216: Check<'isOk'> & Act<'reset'>;
  221: { exBuff221(dealt: number): void };
  225: OnTarget<'trigger'>;
  304: OnTarget<'exBuff304'>;
  309: OnTarget<'exBuff309'>;
  310: OnTarget<'exBuff310'>;

  // Something happens that the values name
  703: { trigger(event: FightEvent): void };
  707: { trigger(unit: CObject, event: FightEvent): void };
  711: { trigger(event: FightEvent): void };
  718: { trigger(skill: FSkillData, event: FightEvent): number };

  // Others
  /** Factor on the speed of attacks. */
  34: { atkSpd: number };
  /** Factor on what poison does to the bearer. */
  [BuffType.buff723]: { getDamage(): number };
  /** The unit has laid a buff on somebody. */
  [BuffType.buff728]: { trigger(buff: Buff): void };
}

export type HooksOf<Type extends keyof BuffHooks> = BuffHooks[Type];

/** A buff of a kind, with what units ask of that kind. */
export type BuffOf<Type extends number> = Type extends keyof BuffHooks ? Buff & BuffHooks[Type] : Buff;

/** Kinds of rows that are never attached: a skill that lists one triggers it. */
export interface RowTriggers {
  [BuffType.glfjkz]: { trigger(caster: CObject, target: CObject, row: SkillBuffRow): void };
  [BuffType.buff721]: { trigger(caster: CObject, target: CObject, row: SkillBuffRow): void };
  [BuffType.buff722]: { trigger(caster: CObject, target: CObject, row: SkillBuffRow): void };
  [BuffType.buff706]: { trigger(caster: CObject, row: SkillBuffRow): void };
}
