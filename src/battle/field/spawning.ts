import { tablesOf } from '../neighbours';
import type { CObject } from '../units/c-object';
import { CampType } from '../units/unit-kinds';
import { enemyCache } from './enemy-cache';
import type { FF } from './ff';
import { type MonsterCampEntry, MonsterType } from './monster-rows';

/** How far ahead of the main unit monsters appear. */
const AHEAD = 7;

/** Brings the monsters of one entry into the field, as strong as it says. Answers whether they are bosses. */
export async function spawn(
  field: FF,
  [id, grown, count]: MonsterCampEntry,
  level: number,
): Promise<boolean> {
  const monsters = tablesOf().sysMonster;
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
    join(field, unit);
  }
  return isBoss;
}

function join(field: FF, unit: CObject): void {
  const row = unit.monster!;
  const monsters = tablesOf().sysMonster!;
  const skills = monsters.getMonsterSkill(row);
  void unit.setBuffs(monsters.getBuff(row));
  if (row.monsterType !== MonsterType.hero) for (const skill of skills) skill.setSkillDjs();
  const { x, y } = field.main!.node;
  const way = AHEAD + field.scatter.seedRandom(0, 1);
  const isAhead = field.flushLR !== 1 || field.scatter.seedRandom(0, 99) < 50;
  unit.node.setPosition(isAhead ? x + way : x - way, y, 0);
  field.addCObject(unit, CampType.B, true);
  unit.reset();
  unit.setSkills(skills);
  unit.____temp_add_enemy = true;
}
