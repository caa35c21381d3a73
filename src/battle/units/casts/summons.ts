/*
 * Brings a creature into the fight for a unit and removes it again. `callMonster` tells the
 * owner's buffs, then takes a creature from the cache or has one made; `appear` gives it the
 * owner's attributes, adds it to the field and hands out the buffs due on both sides. `bind`
 * replaces its methods so that its time or the owner's death ends it, not damage. `leave` and
 * `vanish` take it away.
 */
import { CCLog } from '#startup/cc-log';
import { AttrNames } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { FightEvent } from '../../buffs/buff-hooks';
import { BuffType } from '../../buffs/buff-type';
import { createBuffRef } from '../../buffs/skill-buff-row';
import { enemyCache } from '../../field/enemy-cache';
import type { MonsterRow } from '../../field/monster-rows';
import type { CObject } from '../c-object';
import { WHOLE } from '../damage/fight-attr';
import { happened } from '../moments';
import type { FSkillData } from './f-skill-data';

/** Calls the creature of a skill. It comes at once when its model has been loaded before. */
export function callMonster(unit: CObject, skill: FSkillData, lifeFactor: number, scale: number): void {
  unit.playExEffect('skill_fx_22319_fazhen', unit.node.position);
  // Before the creature is there, so these buffs answer the call even if no creature follows.
  tellBuffs(unit, skill);
  const row = sysData.sysMonster?.findMonsterById(skill.__skill.monsterId ?? 0);
  if (!row) return;
  const join = (creature: CObject | null) => {
    if (creature) appear(unit, creature, row, skill, lifeFactor, scale);
  };
  const ready = enemyCache.take(row);
  if (ready) join(ready);
  else void enemyCache.createZhw(row).then(join);
}

function tellBuffs(unit: CObject, skill: FSkillData): void {
  for (const buff of unit.getAllBuffByType(BuffType.buff705)) buff.trigger();
  for (const buff of unit.getAllBuffByType(BuffType.buff710)) buff.trigger();
  unit.getBuffByType(BuffType.buff712)?.trigger(skill);
  for (const buff of unit.getAllBuffByType(BuffType.buff717)) buff.trigger();
  for (const buff of unit.getAllBuffByType(BuffType.buff729)) buff.trigger();
  happened(unit, unit, FightEvent.summon);
}

function appear(
  owner: CObject,
  creature: CObject,
  row: MonsterRow,
  skill: FSkillData,
  lifeFactor: number,
  scale: number,
): void {
  const { ff } = owner;
  // Creation may have taken a while; if the fight or the owner is gone by now, the creature is
  // removed at once.
  if (!ff?.valid || owner.node.ending) {
    vanish(creature);
    return;
  }
  // A copy, so that the changes below do not reach the owner's own attributes.
  const attr = { ...owner.attr };
  attr.rec = 0;
  // The base values as well: buffs have the final ones computed anew.
  for (const name of ['atk', 'fin_atk'] as const) attr[name] *= (WHOLE + attr.summon_atk) / WHOLE;
  for (const name of ['spd', 'fin_spd'] as const) attr[name] *= (WHOLE + attr.summon_atk_spd) / WHOLE;
  creature.attr = attr;
  creature.hp = attr.fin_hp;
  creature.mid = row.id;
  creature.skillEffectValue = skill.getEffectValue();
  creature.callSkillData = skill;
  creature.showSkillHit = owner.showSkillHit;
  creature.extends = { isZhw: true, parent: owner };
  creature.__callNodeScale = scale;
  creature.node.setPosition(owner.node.x + 1, 0, owner.node.z);
  creature.node.setScale(scale, scale, scale);
  const more = owner.getBuffByType(BuffType.zhsc)?.value(0) ?? 0;
  // Five seconds, with three more from the buff and a factor of 1, make eight.
  bind(creature, owner, ((skill.__skill.skillTime ?? 0) + more) * lifeFactor);

  ff.addZhaohuan(creature, owner.campType);
  creature.reset();
  creature.setSkills(sysData.sysMonster?.getMonsterSkill(row) ?? []);
  strengthen(owner, creature);
}

/** It lives by its owner and for so many seconds of the fight, not by its health. */
function bind(creature: CObject, owner: CObject, seconds: number): void {
  let left = seconds;
  // Taken before `update` is replaced, or the new one would call itself.
  const update = creature.update.bind(creature);
  creature.dedHp = () => 0;
  creature.die = () => {};
  creature.motionless = () => {};
  creature.hitEffect = () => {};
  creature.update = dt => {
    if (owner.isAlive) {
      update(dt);
      // Counted after the creature's own update, so it still acts in the step in which its time
      // runs out.
      if (!creature.ff?.pause) left -= dt;
      if (left <= 0) leave(creature, owner);
      return;
    }
    CCLog('主体死亡移除召唤物!!!');
    creature.hp = 0;
    vanish(creature);
  };
}

/** What the owner's buffs give to the creature, and what the call gives to the owner. */
function strengthen(owner: CObject, creature: CObject): void {
  // The type held by the owner, the type given to the creature, and the attributes it raises.
  const gifts = [
    [BuffType.zh_shjs, BuffType.zh_shjs_buff, []],
    [BuffType.zhzq, BuffType.attr, [AttrNames.atk_bonus1]],
    [BuffType.gszq, BuffType.attr, [AttrNames.spd_bonus1]],
  ] as const;
  for (const [held, given, attr] of gifts) {
    const buff = owner.getBuffByType(held);
    if (buff) creature.addBuff(owner, createBuffRef(buff.__skillBuff, given, attr), buff.values);
  }
  const gain = owner.getBuffByType(BuffType.zh_attr);
  if (!gain) return;
  const row = createBuffRef(gain.__skillBuff, BuffType.attr, gain.__skillBuff.attr);
  // With a limit of three, a further call adds nothing while three gains still last.
  if (owner.getAllBuffByKey(row.key).length >= gain.__skillBuff.superposition) return;
  const added = owner.addBuff(owner, row, [gain.value(0)]);
  if (added) added.time = gain.value(1);
}

function leave(creature: CObject, owner: CObject): void {
  // The owner's, as the creature is gone before the smoke has loaded.
  owner.playExEffect('fx_summon_die_id', creature.node.position);
  // When the owner dies first, `bind` goes straight to `vanish` and this is not told.
  owner.zhwDead();
  vanish(creature);
}

function vanish(creature: CObject): void {
  creature.__destroy();
  creature.node.destroy();
}
