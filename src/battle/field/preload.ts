import { tablesOf } from '../neighbours';
import type { CObject } from '../units/c-object';
import type { FSkillData } from '../units/f-skill-data';
import { enemyCache } from './enemy-cache';
import type { FF } from './ff';

/**
 * Loads all that the skills of the units will show and call. What comes during a fight comes sooner or later by the
 * speed of the device, and the fight would follow it.
 */
export async function loadEffects(field: FF, units: readonly CObject[]): Promise<void> {
  const skills = units.flatMap(unit => unit.skills ?? []);
  await field.skillCache.load(skills);
  await field.skillCache.addSkill(skills);
  for (const skill of skills) await loadCreature(field, skill);
}

async function loadCreature(field: FF, { __skill }: FSkillData): Promise<void> {
  const { sysMonster } = tablesOf();
  const creature = __skill.monsterId && sysMonster?.findMonsterById(__skill.monsterId);
  if (!creature || !(await enemyCache.loadEnemy(creature))) return;
  await field.skillCache.addSkill(sysMonster!.getMonsterSkill(creature));
}
