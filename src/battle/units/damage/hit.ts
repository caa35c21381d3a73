/*
 * Carries out a blow of one unit on another, from the roll to hit down to the answer of the one
 * struck. `hitTarget` has the damage worked out as a weapon's or a skill's, lets buffs change it
 * and hands it to `dedHp`; only a weapon's blow can bring a second one or a strike back. Those two
 * call `dedHp` directly and not `hitTarget`, so they cannot set off further ones. All rolls draw
 * from the one `random` of the field, so a roll added, skipped or moved changes everything after
 * it under the same seed.
 */
import { FightEvent } from '../../buffs/buff-hooks';
import { BuffType } from '../../buffs/buff-type';
import { controlRow } from '../../buffs/control-row';
import type { SkillBuffRow } from '../../buffs/skill-buff-row';
import { IconType, NumType } from '../../effects/tip-kinds';
import type { CObject } from '../c-object';
import type { FSkillData } from '../casts/f-skill-data';
import { countAttack, eventFactor, happened, hasHit, hasStruckBack, raisedBlow } from '../moments';
import { StatusType, UnitKind } from '../unit-kinds';
import {
  calCriDamage,
  calCriDamage1,
  calDamage,
  calDamageFJ,
  calDamageLJ,
  calDamagePG,
  type Dice,
} from './damage-formulas';
import { WHOLE } from './fight-attr';
import { isCounterHit, isCri, isDoubleHit, isFsCri, isStun, isTha } from './rolls';

interface Blow {
  damage: number;
  icon: IconType;
  isCritical: boolean;
  /** Another blow follows surely. */
  isDouble: boolean;
}

/** For a stun that no buff brings about. */
const STUN: SkillBuffRow = {
  key: 0,
  type: BuffType.xy,
  attr: [],
  addAttr: [],
  sustainTime: 0,
  specialEffects: '',
  target: 4,
  superposition: 1,
};

/**
 * One blow. The draws come in this order: does it land, is it critical, the low damage of a weak attack, then for what
 * follows it: stun, double hit, strike back. Buffs may draw between them, see `moments`.
 */
export function hitTarget(
  unit: CObject,
  target: CObject,
  ratio: number,
  hitBack: number,
  skill: FSkillData | null,
): number {
  const { ff } = unit;
  if (!ff?.valid || ff.pause || !target.isAlive) return 0;
  if (!isTha(ff.random, unit.attr, target.attr)) {
    target.floatWord(IconType.sb, NumType.none, 0);
    happened(target, unit, FightEvent.dodge);
    return 0;
  }
  const isWeapon = !skill || skill.isWeapon;
  const share = ratio * shareOf(unit, target, skill);
  const blow = isWeapon ? weaponBlow(unit, target, share, ff) : skillBlow(unit, target, share, skill, ff);
  const damage = raisedBlow(unit, target, skill, blow.damage);
  // Null means that the blow is stopped altogether. A damage of 0 is something else: it goes on to
  // `dedHp`, where a blow costs at least 1 before buffs and shields.
  if (damage === null) {
    target.floatWord(IconType.hd, NumType.none, 0);
    return 0;
  }
  const dealt = target.dedHp(damage, blow.icon, hitBack, unit);
  target.hitEffect(skill, hitBack);
  // Invincibility or a shield may have taken everything; then the effect is seen, but nothing
  // follows.
  if (dealt <= 0) return 0;
  hasHit(unit, target, skill, dealt, blow.isCritical);
  stunTarget(unit, target);
  if (!isWeapon) return dealt;
  // Stands before the strike back, so a target that falls to the second blow does not answer.
  const more = hitAgain(unit, target, share, blow.isDouble, skill);
  strikeBack(unit, target);
  return dealt + more;
}

/** What the skill, its caster and the kind of the target make of a blow. */
function shareOf(unit: CObject, target: CObject, skill: FSkillData | null): number {
  // A `skillEffectValue` of 150,000 makes 1.5 of a plain blow; against a boss a `boss_inc` of
  // 20,000 raises that to 1.8.
  let share = (skill?.extRatio ?? 1) * (skill?.skillRatio ?? 1) * (unit.skillEffectValue / WHOLE);
  if (target.otype === UnitKind.boss) share *= (WHOLE + unit.attr.boss_inc) / WHOLE;
  return share;
}

function weaponBlow(unit: CObject, target: CObject, share: number, field: Dice): Blow {
  const { isPiercing, isDouble } = countAttack(unit);
  const isCritical = isCri(field.random, unit.attr, target.attr);
  const formula = isCritical ? calCriDamage : calDamagePG;
  // A piercing blow passes 0 where others pass 1.
  const damage = formula(unit.attr, target.attr, share, isPiercing ? 0 : 1, field);
  // Told after the formula, so what buffs do in answer no longer changes the damage worked out
  // here.
  if (isCritical) happened(unit, target, FightEvent.crit);
  const plain = unit.extends.isZhw ? IconType.hl : IconType.none;
  // A critical blow shows its own icon even when it also pierces.
  const icon = isCritical ? IconType.bj : isPiercing ? IconType.wsfy : plain;
  return { damage, icon, isCritical, isDouble };
}

function skillBlow(unit: CObject, target: CObject, share: number, skill: FSkillData, field: Dice): Blow {
  const isCritical = isFsCri(field.random, unit.attr, target.attr);
  const formula = isCritical ? calCriDamage1 : calDamage;
  let damage = formula(unit.attr, target.attr, share, 1, field);
  // An increase of 30,000 against a resistance of 10,000 gives a factor of 1.2; a larger
  // resistance stops at 0 and cannot turn the damage negative.
  damage *= Math.max(0, WHOLE + unit.attr.skill_inc - target.attr.skll_avo) / WHOLE;
  if (isCritical) {
    damage *= eventFactor(unit, skill, FightEvent.skillCrit);
    happened(unit, target, FightEvent.skillCrit);
  }
  const plain = unit.extends.isZhw ? IconType.hl : IconType.none;
  return { damage, icon: isCritical ? IconType.jnbj : plain, isCritical, isDouble: false };
}

/** Times of these effects are attributes, in hundred-thousandths of a second. */
function isReady(unit: CObject, effect: string): boolean {
  // An effect that has not rested yet has no entry and is ready from the start.
  return (unit.trigCdMap.get(effect) ?? 0) <= (unit.ff?.getRunTime() ?? 0);
}

function rest(unit: CObject, effect: string, time: number): void {
  // Stores the moment when the rest is over: 250,000 at second 10 gives 12.5. A time of 0 stores
  // nothing, so the effect can come with each blow.
  if (time > 0) unit.trigCdMap.set(effect, (unit.ff?.getRunTime() ?? 0) + time / WHOLE);
}

function stunTarget(unit: CObject, target: CObject): void {
  const { stun_time, stun_cd } = unit.attr;
  if (stun_time <= 0 || !target.isAlive || !isReady(unit, 'stun')) return;
  if (!isStun(unit.ff?.random, unit.attr, target.attr)) return;
  // The rest begins with the won roll, even if the target then refuses the stun.
  rest(unit, 'stun', stun_cd);
  const stun = target.addBuff(unit, controlRow(STUN, BuffType.xy));
  if (stun) stun.time = stun_time / WHOLE;
}

function hitAgain(
  unit: CObject,
  target: CObject,
  share: number,
  isSure: boolean,
  skill: FSkillData | null,
): number {
  const { ff } = unit;
  if (!ff || !target.isAlive || !isReady(unit, 'combo')) return 0;
  // Rolls first even when the blow is sure, so that the draw is used in both cases.
  if (!isDoubleHit(ff.random, unit.attr, target.attr) && !isSure) return 0;
  rest(unit, 'combo', unit.attr.combo_cd);
  const damage = calDamageLJ(unit.attr, target.attr, share, 1, ff);
  // Without a coefficient the second blow comes to nothing, though its rest has begun.
  if (damage <= 0) return 0;
  const dealt = target.dedHp(damage, IconType.lj, 0, unit);
  target.hitEffect(skill, 0);
  happened(unit, target, FightEvent.doubleHit);
  return dealt;
}

/** Creatures cannot be hurt, and who is held cannot strike. */
function strikeBack(unit: CObject, target: CObject): void {
  const { ff } = unit;
  if (!ff || !target.isAlive || !unit.isAlive || unit.extends.isZhw) return;
  if (target.currentState === StatusType.ice || !isReady(target, 'counter')) return;
  // The roll takes the first attacker's attributes first; the damage below takes them the other
  // way round, since the target now strikes.
  if (!isCounterHit(ff.random, unit.attr, target.attr)) return;
  rest(target, 'counter', target.attr.counter_cd);
  const damage = calDamageFJ(target.attr, unit.attr, 1, 1, ff);
  if (damage > 0) unit.dedHp(damage, IconType.fj, 0, target);
  // Told even when the damage was 0. What `unit` loses here is not part of the result of
  // `hitTarget`.
  hasStruckBack(target, unit);
}
