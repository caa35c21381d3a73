import { FightEvent } from '../buffs/buff-hooks';
import { BuffType } from '../buffs/buff-type';
import { childKey, createBuffRef } from '../buffs/skill-buff-row';
import { IconType } from '../effects/tip-kinds';
import type { CObject } from './c-object';
import type { FSkillData } from './casts/f-skill-data';
import { calDamage } from './damage/damage-formulas';
import { WHOLE } from './damage/fight-attr';

/**
 * When the buffs are asked whose kinds only the table names. Several of them draw, so the order of the lines below is
 * part of the rules. A hero and his pet may bring the same kind: then each of them acts.
 */

/** A blow that has landed, before it is taken: answers its damage, or nothing when the target is immune. */
export function raisedBlow(
  unit: CObject,
  target: CObject,
  skill: FSkillData | null,
  damage: number,
): number | null {
  let left = damage;
  if (unit.extends.isZhw) left = unit.getBuffByType(BuffType.zh_shjs_buff)?.exZhshjsBuff(left) ?? left;
  left *= !skill || skill.isWeapon ? weaponFactor(unit) : skillFactor(unit, skill);
  if (skill && !skill.isWeapon) {
    for (const buff of unit.getAllBuffByType(202)) left += buff.exJnDjBuff(left);
  }
  left += target.getBuffByType(BuffType.ys_debuff)?.exYsDebuff(left) ?? 0;
  if (unit.ff?.fType === 2) left *= raisedBy(target.getBuffByType(BuffType.pvpcdjm_debuff));
  if (target.getBuffByType(BuffType.my_buff)?.exMyBuff()) return null;
  const guard = target.getBuffByType(30);
  if (guard?.isOk()) {
    left *= (WHOLE - guard.value(0)) / WHOLE;
    guard.delBuffCount();
  }
  return left;
}

const raisedBy = (buff: { value(index: number): number } | null) => (WHOLE + (buff?.value(0) ?? 0)) / WHOLE;

function weaponFactor(unit: CObject): number {
  let factor = raisedBy(unit.getBuffByType(BuffType.pgzs_buff));
  const counted = unit.getBuffByType(BuffType.pgewsh);
  // The last of a round of attacks is the strong one.
  if (counted?.isStrong) factor *= (WHOLE + counted.value(1)) / WHOLE;
  const charged = unit.getBuffByType(302);
  factor *= raisedBy(charged);
  charged?.delBuffCount();
  const timed = unit.getBuffByType(306);
  return timed?.checkBuff306() ? factor * raisedBy(timed) : factor;
}

function skillFactor(unit: CObject, skill: FSkillData): number {
  const factor = unit.getBuffByType(709, skill)?.getAddDamage() ?? 1;
  const charged = unit.getBuffByType(303, skill);
  if (!charged?.isOk()) return factor;
  charged.delBuffCount();
  return factor * raisedBy(charged);
}

/** A blow has done damage. */
export function hasHit(
  unit: CObject,
  target: CObject,
  skill: FSkillData | null,
  dealt: number,
  isCritical: boolean,
): void {
  for (const buff of unit.getAllBuffByType(221)) buff.exBuff221(dealt);
  for (const buff of unit.getAllBuffByType(BuffType.buff224)) buff.exBuff224(dealt);
  if (isCritical) strengthen(unit);
  if (!target.isAlive) {
    for (const buff of unit.getAllBuffByType(304)) buff.exBuff304(target);
    happened(unit, target, FightEvent.kill);
    return;
  }
  for (const buff of unit.getAllBuffByType(225)) buff.trigger(target);
  for (const buff of unit.getAllBuffByType(309)) buff.exBuff309(target);
  for (const buff of unit.getAllBuffByType(310)) buff.exBuff310(target);
  if (!skill || skill.isWeapon) weaponHasHit(unit, target);
  else skillHasHit(unit, target, isCritical);
}

function weaponHasHit(unit: CObject, target: CObject): void {
  for (const buff of unit.getAllBuffByType(67)) buff.exLxBuff(target);
  for (const buff of unit.getAllBuffByType(75)) buff.exBdBuff(target);
  for (const buff of unit.getAllBuffByType(207)) {
    const extra = buff.isOk(target);
    if (extra > 0) target.dedHp(extra, IconType.none, 0, unit);
  }
}

function skillHasHit(unit: CObject, target: CObject, isCritical: boolean): void {
  for (const buff of unit.getAllBuffByType(62)) buff.exYsBuff(target);
  if (isCritical) {
    for (const buff of unit.getAllBuffByType(68)) buff.exCmBuff(target);
  }
  for (const buff of unit.getAllBuffByType(716)) buff.trigger(target);
}

/** Raises an attribute after a critical hit. */
function strengthen(unit: CObject): void {
  for (const source of unit.getAllBuffByType(216)) {
    if (!source.isOk()) continue;
    const row = createBuffRef(source.__skillBuff, 21601);
    row.key = childKey(source.__skillBuff, 1);
    if (unit.addBuff(unit, row, source.values)) source.reset();
  }
}

/** The unit has lost health and lives. */
export function isHurt(unit: CObject, attacker: CObject | null): void {
  for (const buff of unit.getAllBuffByType(64)) buff.exMyBuff();
  for (const buff of unit.getAllBuffByType(70)) buff.exHfBuff();
  for (const buff of unit.getAllBuffByType(71)) buff.exHdBuff();
  for (const buff of unit.getAllBuffByType(305)) buff.delBuffCount();
  for (const buff of unit.getAllBuffByType(401)) buff.exBuff404();
  for (const saviour of unit.getAllBuffByType(206)) {
    if (!saviour.isOk() || unit.hp / unit.attr.fin_hp > saviour.value(0) / WHOLE) continue;
    const row = createBuffRef(saviour.__skillBuff, 20601, saviour.__skillBuff.attr);
    if (unit.addBuff(unit, row, saviour.values)) saviour.reset();
  }
  if (attacker) happened(unit, attacker, FightEvent.hurt);
}

/** Tells the triggers that wait for an event. */
export function happened(unit: CObject, other: CObject, event: FightEvent): void {
  for (const buff of unit.getAllBuffByType(703)) buff.trigger(event);
  for (const buff of unit.getAllBuffByType(711)) buff.trigger(event);
  for (const buff of unit.getAllBuffByType(707)) buff.trigger(other, event);
}

/** Factor of a trigger that waits for an event of its skill. */
export function eventFactor(unit: CObject, skill: FSkillData | null, event: FightEvent): number {
  return (skill && unit.getBuffByType(718, skill)?.trigger(skill, event)) ?? 1;
}

/** Before a weapon attack: whether this one passes the defence, and whether it is surely a double hit. */
export function countAttack(unit: CObject): { isPiercing: boolean; isDouble: boolean } {
  const piercing = unit.getBuffByType(95);
  piercing?.exWsfyBuff();
  const double = unit.getBuffByType(91);
  double?.exLjBuff();
  const due = { isPiercing: !!piercing?.checkWsfyBuff(), isDouble: !!double?.checkLjBuff() };
  if (due.isPiercing) piercing?.resetWsfyBuff();
  if (due.isDouble) double?.resetLjBuff();
  return due;
}

/** The unit has struck back; some strike a second time. */
export function hasStruckBack(unit: CObject, attacker: CObject): void {
  for (const buff of unit.getAllBuffByType(69)) buff.exFtBuff(attacker);
  happened(unit, attacker, FightEvent.strikeBack);
}

/** Every living enemy takes a share of a plain attack. */
export function strikeAll(unit: CObject, share: number): void {
  const { ff } = unit;
  if (!ff) return;
  for (const enemy of [...ff.getEnemy(unit)]) {
    if (!enemy.isAlive) continue;
    enemy.dedHp((calDamage(unit.attr, enemy.attr, 1, 1, ff) * share) / WHOLE, IconType.none, 0, unit);
  }
}
