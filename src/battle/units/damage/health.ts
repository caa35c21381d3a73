/*
 * Applies blows and healing to a unit's health and carries out what follows from them, up to its
 * death. `takeDamage` leads a blow through growth by time, protective buffs and shields to `hp`,
 * then tells the attacker and ends in `die` or in the reactions of a survivor. The state lies in
 * the unit: `hp`, the floor `lifePerc`, the flag `isWd` and its buffs. Buffs that act once are
 * used up by destroying their node, so asking for them at another moment changes the fight.
 */
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { BuffType } from '../../buffs/buff-type';
import { controlRow } from '../../buffs/control-row';
import { createBuffRef } from '../../buffs/skill-buff-row';
import { HoverState } from '../../effects/hover-state';
import { hpTipsCache } from '../../effects/hp-tips-cache';
import type { IconType } from '../../effects/tip-kinds';
import type { CObject } from '../c-object';
import { skillWasHit } from '../casts/skill-news';
import { dropBuffs } from '../held-buffs';
import { isHurt } from '../moments';
import { facing, flightOf } from '../moves';
import { AnimationName, StatusType } from '../unit-kinds';
import { WHOLE } from './fight-attr';
import { isSuccess } from './rolls';

/** Seconds of a fight after which blows grow, by half of themselves each second, and healing shrinks. */
const LONG_FIGHT = 40;
export const LONG_BOSS_FIGHT = 60;
/**
 * From here healing loses 5 % a second, so nothing heals after 80 s.
 */
const HEALING_LASTS = 60;

/**
 * Grows in a straight line, without compounding: 100 at 50 s with a limit of 40 is 100 + 100 * 10
 * * 0.5 = 600.
 */
export const grown = (damage: number, seconds: number, since: number): number =>
  seconds > since ? damage + damage * (seconds - since) * 0.5 : damage;

/** A damage that is no number would spoil the unit's health for good. */
export function isDamage(damage: number): boolean {
  // NaN fails every comparison, so the checks for `<= 0` would let it through, and `hp` minus NaN
  // stays NaN.
  if (!Number.isNaN(damage)) return true;
  CCError('dedHp 血量错误!!!!');
  return false;
}

/** The order of the steps is part of the rules: most of them draw or use something up. */
export function takeDamage(
  unit: CObject,
  damage: number,
  icon: IconType,
  hitBack: number,
  attacker: CObject | null,
): number {
  const { ff } = unit;
  if (!ff?.valid || ff.pause || unit.isWd || !isDamage(damage)) return 0;
  let left = grown(damage, ff.getRunTime(), LONG_FIGHT);
  if (unit.hp <= 0) return 0;
  // Comes before the buffs, which may still bring the blow below 1: with 30 % protection 1 becomes
  // 0.7 and is rounded down to 0.
  if (left <= 0) left = 1;
  left = lessened(unit, left);
  unit.getBuffByType(BuffType.js_1)?.exBuff();
  left = unit.dedShield(attacker, left);
  // What the shields take entirely must not use up the buffs against a lethal blow.
  if (left <= 0) return 0;
  left = survived(unit, left);
  if (attacker?.callSkillData && attacker.showSkillHit) skillWasHit(ff, attacker.callSkillData, left);
  unit.predictionHp();

  // Cut to the health left and made whole, so that the result is what the unit really lost. The
  // skill above has heard the amount before this.
  left = Math.floor(Math.min(left, unit.hp));
  unit.hp -= left;
  // Needs the new `hp`, as it compares the share that remains. It also runs for a blow that brings
  // the unit to 0.
  stunInRevenge(unit, attacker);
  tellDamage(attacker, left);
  unit.floatNum(left, icon);
  // Has to precede the check for death, or a unit with a floor could die.
  if (unit.lifePerc > 0 && unit.hp <= 1) unit.hp = 1;
  if (unit.hp <= 0) {
    unit.hp = 0;
    unit.die(hitBack);
  } else {
    if (ff.fType === 1) unit.exBuff48();
    isHurt(unit, attacker);
  }
  unit.flushHp();
  return left;
}

/** The owner of a creature hears of its damage. */
export function tellDamage(attacker: CObject | null, damage: number): void {
  const teller = attacker?.callSkillData ? attacker.extends.parent : attacker;
  teller?.onHitHp?.(damage);
}

/** Of several buffs the best protects. */
function lessened(unit: CObject, damage: number): number {
  const guards = unit.getAllBuffByType(BuffType.jdsh);
  if (guards.length === 0) return damage;
  for (const { values, __skillBuff } of guards) {
    if (values.length === 0) CCError('减伤buff数值配置错误:', __skillBuff);
  }
  // The list is not empty here; of none, `Math.max` would give minus infinity. Buffs of 30,000 and
  // 20,000 protect by 30 %, not by 50 %.
  const share = Math.max(...guards.map(guard => guard.value(0)));
  return damage - (damage * share) / WHOLE;
}

export function askShields(unit: CObject, attacker: CObject | null, damage: number): number {
  let left = damage;
  // Each shield gets what the one before let through, and those after the last needed one stay
  // untouched.
  for (const shield of unit.getAllBuffByType(BuffType.shield)) {
    if (left <= 0) break;
    left = shield.dedShield(attacker, left);
  }
  return left;
}

/** What buffs against a lethal blow leave of the damage. */
function survived(unit: CObject, damage: number): number {
  const saviour = unit.getBuffByType(BuffType.myzm);
  let left = damage;
  // This buff goes first: while the unit has it, the last stand is neither asked nor used up.
  if (saviour) left = saviour.exMyzmBuff(damage);
  else {
    const lastStand = unit.getBuffByType(BuffType.bq);
    if (lastStand && damage >= unit.hp) {
      const row = createBuffRef(lastStand.__skillBuff, BuffType.bq_buff);
      row.sustainTime = lastStand.value(1);
      unit.addBuff(unit, row, lastStand.values);
      lastStand.node.destroy();
    }
  }
  // Asked again, as the buff may have been added just above. While it lasts, any blow takes all
  // but one point: 9999 of 10,000, then 0 of 1.
  return unit.getBuffByType(BuffType.bq_buff) ? unit.hp - 1 : left;
}

function stunInRevenge(unit: CObject, attacker: CObject | null): void {
  const revenge = unit.getBuffByType(BuffType.dxkz);
  if (!revenge || unit.hp / unit.attr.fin_hp >= revenge.value(0) / WHOLE) return;
  // The roll stands before the check for an attacker, so a draw is used even when there is nobody
  // to stun.
  if (!isSuccess(unit.ff?.random, revenge.value(1)) || !attacker) return;
  const row = controlRow(revenge.__skillBuff, BuffType.xy);
  // Used up before the stun is laid on, so a stun that the attacker resists costs the buff too.
  revenge.node.destroy();
  const stun = attacker.addBuff(unit, row);
  if (stun) stun.time = revenge.value(2) / WHOLE;
}

/**
 * A unit that a replay must let win recovers half its health, and grows stronger, each time it has been brought down
 * to its floor.
 */
export function recoverAtFloor(unit: CObject): void {
  if (unit.lifePerc <= 0 || unit.hp > unit.lifePerc) return;
  unit.hp += unit.attr.fin_hp / 2;
  unit.flushHp();
  // Changes the base itself, so each recovery builds on the one before: an attack of 1000 becomes
  // 1100, then 1210. The final values follow only with `calBuffsAttr1`.
  const base = unit._attr;
  base.atk += Math.floor((10_000 * base.atk) / WHOLE);
  base.def += Math.floor((10_000 * base.def) / WHOLE);
  base.tha += Math.floor(0.3 * base.tha);
  base.doe += Math.floor(0.5 * base.doe);
  unit.calBuffsAttr1();
}

export function becomeInvincible(unit: CObject): void {
  const guard = unit.getBuffByType(BuffType.bosswd);
  // Exactly the given share is enough: with 50,000 it starts at half the health or less.
  if (!guard || !unit.ff || unit.hp / unit.attr.fin_hp > guard.value(0) / WHOLE) return;
  const seconds = guard.value(1) / unit.ff.timeScale;
  const row = createBuffRef(guard.__skillBuff, BuffType.attr, guard.__skillBuff.attr.slice(0, 1));
  row.sustainTime = seconds;
  const added = unit.addBuff(unit, row, [guard.value(3)]);
  // If the buff is refused, the guard stays and can be tried again at a later blow.
  if (!added) return;
  guard.node.destroy();
  unit.isWd = true;
  unit.scheduleOnce(() => {
    unit.isWd = false;
    // Buff and timer have the same length, so the buff may already be ending by itself.
    if (!added.node.ending) added.remove();
  }, seconds);
}

export function heal(unit: CObject, amount: number, effect: number): void {
  if (Number.isNaN(amount)) {
    CCError('addHp 血量错误!!!!');
    return;
  }
  const { ff } = unit;
  if (unit.getBuffByType(BuffType.bq_buff) || !ff || unit.hp <= 0) return;
  // Weakening of 100,000 or more makes this zero or negative, as does a late hour below; the check
  // for `<= 0` catches both, so healing never takes health.
  let healed = amount * (1 - weakenedBy(unit) / WHOLE);
  if (ff.fType === 2) healed *= sysData.sysHero?.PVPrectify2[1]?.value ?? 1;
  const late = ff.getRunTime() - HEALING_LASTS;
  if (late > 0) healed -= healed * late * 0.05;
  healed = Math.floor(healed);
  if (healed <= 0) return;
  unit.hp = Math.min(unit.hp + healed, unit.attr.fin_hp);
  unit.flushHp();
  unit.floatHeal(healed);
  if (effect !== 0 && ff.isWatched) hpTipsCache.showAddHp(unit.node, effect);
}

/** The strongest of one kind, and one other. */
function weakenedBy(unit: CObject): number {
  const strongest = unit
    .getAllBuffByType(BuffType.jl)
    .reduce((most, buff) => Math.max(most, buff.value(0)), 0);
  return strongest + (unit.getBuffByType(BuffType.dreamscape_debuff)?.value(2) ?? 0);
}

export function die(unit: CObject, hitBack: number): void {
  // `takeDamage` and others may call this for a unit that is already falling; the field must hear
  // of a death once.
  if (unit.currentState === StatusType.dead) return;
  const wasFlying = flightOf(unit);
  const backward = -facing(unit);
  unit.currentState = StatusType.dead;
  unit.applyForceX = 0;
  dropBuffs(unit);
  // The clips may be paused by a control, and then no death would be seen.
  unit.skeletalAnimation.clips.resume();
  if (wasFlying || hitBack > 0) {
    // Who is in the air already keeps that flight and gets a smaller lift, 9 instead of 13.
    const flight = wasFlying ?? unit.node.addComponent(HoverState);
    unit.playAnimation(AnimationName.FlyUp, true);
    flight.setSpeedY3(wasFlying ? 9 : 13);
    flight.setSpeedX(5 * backward);
    flight.setDie();
    flight.onChange = () => unit.playAnimation(AnimationName.FlyDown);
    // Whatever the earlier flight was to call must not reach a dead unit.
    flight.onEvent = null;
  } else unit.playAnimation(AnimationName.Die);
  // Last, as it may end the fight and the unit with it.
  unit.ff?.cobjectDie(unit);
  unit.dieEvent();
}
