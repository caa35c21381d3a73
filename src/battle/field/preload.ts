import { sysData } from '#state/sys-data';
import type { Buff } from '../buffs/buff';
import { BuffType } from '../buffs/buff-type';
import { strikes } from '../effects/strikes';
import type { CObject } from '../units/c-object';
import { FSkillData } from '../units/casts/f-skill-data';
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
  // The units get their buffs one frame after they were made.
  await field.wait(0);
  await loadCasts(
    field,
    units.flatMap(unit => unit.getAllBuff()),
  );
}

const castingTypes: readonly number[] = [BuffType.buff99, BuffType.wwsf, BuffType.wwsf0];

/** What buffs cast in the name of their bearers. */
async function loadCasts({ skillCache }: FF, buffs: readonly Buff[]): Promise<void> {
  const ids = buffs.flatMap(buff => (castingTypes.includes(buff.__skillBuff.type) ? buff.ids(1) : []));
  const rows = ids.flatMap(id => sysData.sysSkill?.findById(id) ?? []);
  await skillCache.addSkill(rows.map(row => new FSkillData(row)));
  for (const [type, path] of Object.entries(strikes)) {
    if (buffs.some(buff => buff.__skillBuff.type === Number(type))) await skillCache.addSet(path);
  }
}

async function loadCreature(field: FF, { __skill }: FSkillData): Promise<void> {
  const { sysMonster } = sysData;
  const creature = __skill.monsterId && sysMonster?.findMonsterById(__skill.monsterId);
  if (!creature || !(await enemyCache.loadEnemy(creature))) return;
  await field.skillCache.addSkill(sysMonster!.getMonsterSkill(creature));
}
