/*
 * Carries a cast from its start through its hits to its end. `useSkill` starts the clip and the
 * cooldown and lets buffs answer; `endCast` goes on with a follow-up, or returns to idle and may
 * repeat the skill. `hitTargets` does the damage of one segment. They share `currentSkill` and
 * `currentState` of the unit and `extRatio` of the skill. Chances draw on the fight's random
 * numbers, so changing the order of the rolls changes their results.
 */
import { CCDebug, CCError } from '#startup/cc-log';
import { AttrNames } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { BuffType } from '../../buffs/buff-type';
import { BuffTarget, createBuffRef } from '../../buffs/skill-buff-row';
import type { CObject } from '../c-object';
import { WHOLE } from '../damage/fight-attr';
import { isSuccess } from '../damage/rolls';
import { strikeAll } from '../moments';
import type { RoleObject } from '../role-object';
import { AnimationName, StatusType } from '../unit-kinds';
import { targetFactor, triggerHit } from './casts';
import type { FSkillData } from './f-skill-data';
import { skillWasHit } from './skill-news';

/** Skills that wake a buff of their own. */
const HEALING_SKILL = 2022;
const CRITICAL_SKILL = 4012;

export function useSkill(unit: RoleObject, target: CObject | null, skill: FSkillData): void {
  const { skillAction } = skill.__skill;
  // A follow-up comes without a target and keeps the direction of the attack before it.
  if (target) unit.setLR(unit.node.x < target.node.x);
  if (unit.ff?.skillCache.getSkillRes(skill)) {
    unit.currentSkill = skill;
    // Also when the clip of an earlier cast, which a control has ended, is still the same one.
    if (unit.playAnimation(skillAction, true)) {
      unit.useSkillBuff(skill);
      unit.node.once('onAnimationFinished', () => unit.useSkill2());
      unit.currentState = StatusType.attack;
      unit.skillFrameIndex = 0;
    } else CCError('使用技能失败...', skillAction);
  } else {
    unit.playAnimation(AnimationName.Idle);
    unit.currentState = StatusType.idle;
  }
  // Also when no clip could start: the cooldown still begins, so the skill is not simply tried
  // again at once.
  skill.useSkill();
  // A follow-up, type 6, is not a normal attack and so wakes the talents instead.
  if (skill.isNormalAtk) stealLife(unit);
  else useTalents(unit);
  wakeOwnBuffs(unit, skill);
}

/** With each attack of the weapon; the careers that derive from others roll more than once. */
export function stealLife(unit: CObject): void {
  const buff = unit.getBuffByType(BuffType.tfxx);
  if (!buff || !isSuccess(unit.ff?.random, buff.value(0))) return;
  // With an attack of 1,000 and a second value of 20,000 this heals 200.
  unit.addHp(Math.floor((unit.attr.fin_atk * buff.value(1)) / WHOLE), 2);
}

function useTalents(unit: CObject): void {
  const healing = unit.getBuffByType(BuffType.zh_hf);
  if (healing && isSuccess(unit.ff?.random, healing.value(0))) {
    unit.addHp((unit.hp * healing.value(1)) / WHOLE);
  }
  const strike = unit.getBuffByType(BuffType.yb);
  if (strike) strikeAll(unit, strike.value(0));
}

function wakeOwnBuffs(unit: CObject, skill: FSkillData): void {
  const { Id } = skill.__skill;
  const healing = Id === HEALING_SKILL ? unit.getBuffByType(BuffType.jxhf) : null;
  if (healing) unit.addBuff(unit, createBuffRef(healing.__skillBuff, BuffType.add_hp), healing.values);
  const critical = Id === CRITICAL_SKILL ? unit.getBuffByType(BuffType.jxbj) : null;
  if (!critical) return;
  const row = createBuffRef(critical.__skillBuff, BuffType.attr, [AttrNames.skill_cri]);
  const added = unit.addBuff(unit, row, [(unit.attr.skill_crd * critical.value(0)) / WHOLE]);
  if (added) added.time = critical.value(1);
}

export function endCast(unit: RoleObject): void {
  const skill = unit.currentSkill;
  if (!skill) return;
  // As type 6 is no normal attack, the end of a follow-up does not lead to another.
  const followUp = skill.isNormalAtk ? unit.findSkillType6() : null;
  if (followUp) {
    unit.useSkill(null, followUp);
    return;
  }
  for (const id of skill.getBuffId4()) {
    const row = sysData.sysSkill?.findBuffById(id);
    if (row?.target === BuffTarget.self) unit.addBuff(unit, row);
  }
  // Before a repeat, whose own clip and state this would otherwise overwrite.
  unit.playAnimation(AnimationName.Idle);
  unit.currentState = StatusType.idle;
  if (skill.extRatio !== 1 || skill.isNormalAtk) skill.extRatio = 1;
  else repeat(unit, skill);
}

/** A repeat is never repeated. */
function repeat(unit: CObject, skill: FSkillData): void {
  const buff = unit.getBuffByType(BuffType.cxsf);
  if (!buff?.checkBuff81() || !isSuccess(unit.ff?.random, buff.value(0))) return;
  const enemy = unit.findEnemy();
  if (!enemy) return;
  unit.useSkill(enemy, skill);
  // A value of 50,000 gives 0.5. The skill keeps the factor until `endCast` sets it back to 1.
  skill.extRatio = buff.value(1) / WHOLE;
  buff.delBuff81();
}

/** One hit of a skill on several targets, from the last to the first. */
export function hitTargets(
  unit: CObject,
  skill: FSkillData,
  targets: readonly CObject[],
  segment: number,
  hitBack: number,
): void {
  const { harmRatio = [], name } = skill.__skill;
  if (harmRatio.length === 0) return;
  const share = harmRatio[segment];
  if (share === undefined) {
    CCError('技能分段伤害配置错误:', unit.currentSkill?.__skill.Id, segment);
    return;
  }
  // Once per segment and not per target, so these buffs stay outside the loop.
  unit.getBuffByType(BuffType.buff701, skill)?.resetTrigger();
  const first = unit.getBuffByType(BuffType.buff708)?.trigger(skill) ?? 1;
  // A level value of 150,000 and a share of 40,000 give 1.5 * 0.4 = 0.6, if buff708 adds no
  // factor.
  const ratio = (((skill.getEffectValue() / WHOLE) * share) / WHOLE) * first;
  for (const target of [...targets].reverse()) {
    if (!target.isAlive) continue;
    const dealt = unit.hitTarget(target, ratio * targetFactor(unit, skill, target), hitBack, skill);
    CCDebug('技能事件命中:', name);
    // Whoever this hit has killed gets no further effects or buffs.
    if (!target.isAlive) continue;
    if (segment === 0 && dealt > 0) triggerHit(unit, skill, target);
    if (dealt > 0 && unit.showSkillHit) skillWasHit(unit.ff!, skill, dealt);
    // Laid with the first segment only, even when it did no damage.
    if (segment === 0) unit.buffAfter(skill, target);
  }
}
