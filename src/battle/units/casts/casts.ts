/*
 * Carries a cast from its start to its marks on the target. useSkill starts the clip and the buffs
 * of the cast; hits of a skill go through hitBySkill, which works out the ratio, lets
 * unit.hitTarget deal the damage and keeps the one-time effects for segment 0. strike and dash go
 * past it and deal blows of ratio 1 to the enemies in inTrigger. Steps call one another largely
 * through methods of the unit, and their order within a hit matters, since extra damage can change
 * what comes after.
 */
import { CCDebug, CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { BuffType } from '../../buffs/buff-type';
import { rowTriggers } from '../../buffs/numbered/index';
import { BuffTarget, createBuffRef, type SkillBuffRow } from '../../buffs/skill-buff-row';
import { hpTipsCache } from '../../effects/hp-tips-cache';
import { destroyAfter, placeUnder, setEffectSpeed } from '../../effects/placing';
import { strikes } from '../../effects/strikes';
import { IconType } from '../../effects/tip-kinds';
import type { CObject } from '../c-object';
import { checkHpPercentDamage } from '../damage/damage-formulas';
import { WHOLE } from '../damage/fight-attr';
import { unitOf } from '../fight-unit';
import { facing, slide } from '../moves';
import { StatusType } from '../unit-kinds';
import { type FSkillData, SkillType } from './f-skill-data';
import { skillWasHit } from './skill-news';

/** Hit effects shown for one cast. */
const HIT_EFFECTS = 3;

/** Skills with rules of their own. */
const SKILL_3012 = 3012;
const SKILL_4022 = 4022;

/**
 * Ids that the table lacks, or a table that is not there, give no rows instead of an error.
 */
const rowsOf = (ids: readonly number[]): SkillBuffRow[] =>
  ids.flatMap(id => sysData.sysSkill?.findBuffById(id) ?? []);

/** Of units that need nothing but their clip: it decides when the blows land. */
export function useSkill(unit: CObject, target: CObject | null, skill: FSkillData): void {
  if (target) unit.setLR(unit.node.x < target.node.x);
  skill.useSkill();
  unit.currentSkill = skill;
  unit.skillFrameIndex = 0;
  // Without the clip there is no attack: the skill has been used and is current, but state, buffs
  // and listener are left alone.
  if (!unit.playAnimation(skill.__skill.skillAction, true)) return;
  unit.currentState = StatusType.attack;
  unit.useSkillBuff(skill);
  // A cast that was cut off may have left its listener, which would act on this clip too. The
  // state is asked again at the end, so a unit that something else has taken over is not set to
  // idle.
  unit.node.off('onAnimationFinished');
  unit.node.once('onAnimationFinished', () => {
    if (unit.currentState === StatusType.attack) unit.idle();
  });
}

// With the cast

export function layCastBuffs(unit: CObject, skill: FSkillData): void {
  const { type, Id } = skill.__skill;
  if (type === SkillType.weapon) {
    const counted = unit.getBuffByType(BuffType.pgewsh);
    // Counts the weapon casts; a cast with a strong buff sets the count back to 0.
    if (counted) counted.hitCount = counted.isStrong ? 0 : counted.hitCount + 1;
    unit.getBuffByType(57)?.exPgzsBuff();
  }
  if (type === SkillType.career) {
    const strike = unit.getBuffByType(BuffType.zhsd);
    // Not awaited: the strike may still be loading while the remaining buffs are laid.
    if (strike) unit.buffSkill(strikes[BuffType.zhsd], strike.bRatio);
  }
  if (type === SkillType.active || type === SkillType.career) {
    unit.getBuffByType(BuffType.jx)?.exJxBuff();
    for (const buff of unit.getAllBuffByType(BuffType.buff725)) buff.trigger(skill);
  }
  unit.getBuffByType(BuffType.buff717, skill)?.trigger2(skill);
  unit.getBuffByType(BuffType.buff724, skill)?.trigger(skill);
  for (const buff of unit.getAllBuffByType(603)) buff.addCount(Id);
  for (const row of rowsOf(skill.getBuffId1())) layCastBuff(unit, skill, row);
}

function layCastBuff(unit: CObject, skill: FSkillData, row: SkillBuffRow): void {
  switch (row.target) {
    case BuffTarget.summonSkill:
      if (row.type === BuffType.buff706) rowTriggers[BuffType.buff706]?.trigger(unit, row);
      return;
    case BuffTarget.self:
      layOnSelf(unit, skill, row);
      return;
    case BuffTarget.ownSummons:
      for (const creature of creaturesOf(unit)) addOnce(creature, unit, row);
      return;
    // No one has been struck yet at the start of a cast, so both targets mean all enemies. The
    // list is copied, as addBuff may change it during the loop.
    case BuffTarget.struck:
    case BuffTarget.enemies:
      for (const enemy of [...unit.ff!.getEnemy(unit)]) enemy.addBuff(unit, row);
  }
}

function layOnSelf(unit: CObject, skill: FSkillData, row: SkillBuffRow): void {
  if (row.key !== BuffType.ct) unit.addBuff(unit, row);
  if (skill.__skill.Id === SKILL_3012) {
    const source = unit.getBuffByType(BuffType.mtfd);
    // Laid with the values of mtfd and timed by its value(2); while it is there, another cast
    // neither doubles nor renews it.
    if (source && !unit.getBuffByType(BuffType.mtfd_buff)) {
      const added = unit.addBuff(unit, createBuffRef(source.__skillBuff, BuffType.mtfd_buff), source.values);
      if (added) added.time = source.value(2);
    }
  }
  if (row.type !== BuffType.jh) return;
  for (const buff of unit.getAllBuffCanRemove().slice(0, Number(row.addAttr[0]))) {
    if (buff.isDebuff()) buff.remove();
  }
}

/** All summoned creatures of the unit's camp. */
function creaturesOf(unit: CObject): CObject[] {
  const all = unit.node.parent?.children.flatMap(node => unitOf(node) ?? []) ?? [];
  return all.filter(other => other.extends.isZhw && other.campType === unit.campType);
}

/** As long as the unit carries fewer of this key than it can. */
function addOnce(unit: CObject, caster: CObject, row: SkillBuffRow): void {
  if (unit.getAllBuffByKey(row.key).length < row.superposition) unit.addBuff(caster, row);
}

// With a hit

/** One hit of a skill, which does its share of the whole damage. */
export function hitBySkill(
  unit: CObject,
  skill: FSkillData,
  target: CObject,
  segment: number,
  hitBack: number,
): void {
  const { harmRatio = [], name, Id, effect2 = [] } = skill.__skill;
  if (harmRatio.length === 0) return;
  const share = harmRatio[segment];
  if (share === undefined) {
    CCError('配置的分段伤害与动作不匹配:', name);
    return;
  }
  const raised = Id === SKILL_4022 ? unit.getBuffByType(BuffType.mlzj) : null;
  const factor = raised ? (WHOLE + raised.value(0)) / WHOLE : 1;
  // An effect value of 150,000 and a share of 50,000 give 1.5 × 0.5 = 0.75; a raising buff of
  // 50,000 adds the factor 1.5 and makes it 1.125.
  const ratio = (((skill.getEffectValue() / WHOLE) * share) / WHOLE) * factor;
  // Comes before the blow, so rules on current health see the target as it was. It may also kill
  // the target, which is one reason to ask for isAlive further down.
  if (segment === 0 && effect2.length > 0) unit.skillAppendEffect(target, skill);
  unit.getBuffByType(BuffType.buff701, skill)?.resetTrigger();
  const first = unit.getBuffByType(BuffType.buff708)?.trigger(skill) ?? 1;
  if (!target.isAlive) return;
  const dealt = unit.hitTarget(target, ratio * first * targetFactor(unit, skill, target), hitBack, skill);
  CCDebug('技能事件命中:', name);
  if (segment === 0 && dealt > 0) triggerHit(unit, skill, target);
  if (dealt > 0 && unit.showSkillHit) skillWasHit(unit.ff!, skill, dealt);
  // Unlike triggerHit, this runs even when the blow dealt nothing.
  if (segment === 0) unit.buffAfter(skill, target);
}

/** What the buffs of a skill make of its damage to one target. */
export function targetFactor(unit: CObject, skill: FSkillData, target: CObject): number {
  // The buffs multiply, and an absent one counts as 1: factors of 1.2 and 1.5 make 1.8.
  return (
    (unit.getBuffByType(BuffType.buff702, skill)?.getAddDamage(skill, target) ?? 1) *
    (unit.getBuffByType(BuffType.buff719, skill)?.trigger(skill, target) ?? 1) *
    (unit.getBuffByType(BuffType.buff724, skill)?.getDamage(skill) ?? 1) *
    (unit.getBuffByType(BuffType.buff725, skill)?.getDamage(skill) ?? 1) *
    (unit.getBuffByType(BuffType.buff729, skill)?.getDamage(skill) ?? 1)
  );
}

export function triggerHit(unit: CObject, skill: FSkillData, target: CObject): void {
  unit.getBuffByType(BuffType.buff700, skill)?.trigger(skill, target);
  // hitBySkill resets this buff at every hit that has a share, but fires it only here, after a
  // first segment that did damage.
  unit.getBuffByType(BuffType.buff701, skill)?.trigger(skill, target);
  unit.getBuffByType(BuffType.buff704, skill)?.trigger(skill, target);
  unit.getBuffByType(BuffType.buff715, skill)?.trigger(skill, target);
}

const hitTriggers = [BuffType.glfjkz, BuffType.buff721, BuffType.buff722] as const;

const isHitTrigger = (type: number): type is (typeof hitTriggers)[number] =>
  hitTriggers.some(each => each === type);

export function layHitBuffs(unit: CObject, skill: FSkillData, target: CObject): void {
  for (const row of rowsOf(skill.getBuffId2())) {
    if (row.key === BuffType.ct) continue;
    // A trigger for the row's type goes before its target. Without one, rows for targets other
    // than struck and self are passed over on a hit.
    const trigger = isHitTrigger(row.type) ? rowTriggers[row.type] : undefined;
    if (trigger) trigger.trigger(unit, target, row);
    else if (row.target === BuffTarget.struck) addOnce(target, unit, row);
    else if (row.target === BuffTarget.self) addOnce(unit, unit, row);
  }
}

/** Damage by the health or the attack of the target. */
export function addExtraDamage(unit: CObject, target: CObject, skill: FSkillData): void {
  const { effect2 = [] } = skill.__skill;
  const [kind, share = 0, upper, lower] = effect2;
  // Kind 4 needs exactly two entries, the other kinds four; a list of another length adds nothing.
  if (!target.isAlive || effect2.length !== (kind === 4 ? 2 : 4)) return;
  const { fin_hp, hp, fin_atk } = target.attr;
  // Kind 2 counts lost health: with fin_hp 10,000, hp 4000 and a share of 20,000 it is 6000 × 0.2
  // = 1200 before the bounds.
  const bases: Record<number, number> = { 1: fin_hp, 2: fin_hp - hp, 3: hp, 4: fin_atk };
  let damage = Math.floor(((bases[kind!] ?? 0) * share) / WHOLE);
  if (kind !== 4) damage = checkHpPercentDamage(unit.attr, damage, upper, lower);
  if (damage <= 0) return;
  target.dedHp(damage, IconType.none, 0, unit);
  if (unit.ff?.isWatched) hpTipsCache.showEffect(target.node, 'fx_buff_20');
}

/** How a hit shows on the struck unit. */
export function showHit(unit: CObject, skill: FSkillData | null, hitBack: number): void {
  if (unit.node.ending) return;
  const { ff, node } = unit;
  // The count goes up before the field is asked whether it is watched, so unwatched hits use up
  // the three as well.
  if (skill && ++skill.hitEffectCount <= HIT_EFFECTS && ff?.isWatched) {
    const effect = skill.cobject?.ff?.skillCache.getSkillRes(skill)?.getHit();
    if (effect && node.parent) {
      effect.setPosition(node.x + unit.aside.x, node.y + unit.aside.y + 0.6, node.z);
      setEffectSpeed(effect, ff.timeScale, !unit.showParticle);
      placeUnder(node.parent, effect);
      destroyAfter(effect, 1);
    }
  }
  unit.rimColorBody(0.3);
  // Units that are dead or in ice still get the rim colour, but are not pushed.
  if (unit.hp > 0 && unit.currentState !== StatusType.ice) unit.repel(hitBack);
}

// Blows of the unit itself

/** Enemies that stand a little behind the unit's middle are still before it. */
const OVERLAP = 0.5;

export function unitsInReach(unit: CObject): CObject[] {
  const { x, z } = unit.node;
  const side = facing(unit);
  // A radius of 2 and an attackScope of 3 reach 3.5 ahead. With side -1, a unit at 5 and an enemy
  // at 3 give (3 − 5) × −1 = 2, which is within.
  const reach = Math.max(unit.atkRadiusX, unit.currentSkill?.__skill.attackScope ?? 0) + OVERLAP;
  return (unit.ff?.getEnemy(unit) ?? []).filter(enemy => {
    const ahead = (enemy.node.x - x) * side;
    return (
      enemy.isAlive && ahead >= -OVERLAP && ahead <= reach && Math.abs(enemy.node.z - z) <= unit.atkRadiusZ
    );
  });
}

export function strike(unit: CObject, hitBack: number): void {
  const struck = unit.inTrigger;
  if (struck.length === 0) return;
  CCDebug('技能事件:', unit.currentSkill?.__skill.name, unit.skillFrameIndex + 1);
  unit.skillFrameIndex++;
  for (const target of struck.reverse()) {
    // Asked anew for each target, since a blow may change the current skill or kill.
    if (unit.currentSkill && target.isAlive) unit.hitTarget(target, 1, hitBack, unit.currentSkill);
  }
}

/** Runs the enemies over and pushes them ahead. */
export function dash(unit: CObject, distance: number, seconds: number): void {
  // A dash of 1 or less goes ahead only where fType is 0; without a field it does nothing.
  if (distance <= 1 && unit.ff?.fType !== 0) return;
  const side = facing(unit);
  const struck = unit.inTrigger;
  slide(unit, side * distance, seconds);
  for (const target of struck) {
    unit.hitTarget(target, 1, 0, unit.currentSkill);
    // Brings the target to 0.5 beyond the end of the dash: over 5, with the target 2 ahead, 5 − 2
    // + 0.5 = 3.5 is left, which takes it to 5.5. Those already that far stay.
    const left = distance - Math.abs(target.node.x - unit.node.x) + 0.5;
    if (left > 0 && target.repel_force > 0 && !target.isJg) slide(target, side * left, seconds);
  }
}
