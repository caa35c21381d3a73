import { sysData } from '#state/sys-data';
import type { BuffData } from '../buffs/buff-data';
import type { CObject } from '../units/c-object';
import { CampType } from '../units/unit-kinds';
import { enemyCache } from './enemy-cache';
import type { FF } from './ff';
import { type MonsterCampEntry, MonsterType } from './monster-rows';

/** How far ahead of the heroes monsters appear. */
const AHEAD = 7;

/**
 * Brings the monsters of one entry into the field, as strong as it says. `level` is only what they show. Answers whether
 * they are bosses.
 */
export async function spawn(
  field: FF,
  [id, grown, count]: MonsterCampEntry,
  level = grown,
): Promise<boolean> {
  const monsters = sysData.sysMonster;
  const row = monsters?.findMonsterById(id);
  if (!monsters || !row) return false;
  const attr = monsters.getMonsterAttr(row, grown);
  attr.level = level;
  const isBoss = row.monsterType === MonsterType.boss;
  if (!(await enemyCache.loadEnemy(row, count))) return isBoss;
  for (let i = 0; i < count; i++) {
    if (!field.main?.valid) return isBoss;
    const unit = enemyCache.take(row) ?? (await enemyCache.createMonster(row));
    if (!unit) return isBoss;
    if (!field.valid) {
      unit.__destroy();
      unit.node.destroy();
      return isBoss;
    }
    unit.mid = row.id;
    unit.attr = attr;
    unit.hp = attr.fin_hp;
    const way = wayAhead(field);
    const isAhead = field.flushLR !== 1 || field.scatter.seedRandom(0, 99) < 50;
    joinFight(field, unit, isAhead ? way : -way);
    unit.____temp_add_enemy = true;
  }
  return isBoss;
}

/** Where monsters usually appear, seen from the first hero. */
export const wayAhead = ({ scatter }: FF): number => AHEAD + scatter.seedRandom(0, 1);

/** A monster that has its attributes takes its place, so far from the first hero, with the skills and buffs of its row. */
export function joinFight(field: FF, unit: CObject, way: number, more: readonly BuffData[] = []): void {
  const row = unit.monster!;
  const monsters = sysData.sysMonster!;
  const skills = monsters.getMonsterSkill(row);
  void unit.setBuffs([...monsters.getBuff(row), ...more]);
  if (row.monsterType !== MonsterType.hero) for (const skill of skills) skill.setSkillDjs();
  const { x, y } = field.front!.node;
  unit.node.setPosition(x + way, y, 0);
  field.addCObject(unit, CampType.B, true);
  unit.reset();
  unit.setSkills(skills);
}
