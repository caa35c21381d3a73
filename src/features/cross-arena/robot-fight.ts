import { enemyCache } from '#battle/field/enemy-cache';
import { enterAlone } from '#battle/field/entrance';
import type { FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { type MonsterCampEntry, MonsterType } from '#battle/field/monster-rows';
import { joinFight } from '#battle/field/spawning';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { calAttr } from '#battle/units/damage/fight-attr';
import type { RankEntry } from '#messages/records/player-show';
import { asFighter } from '#state/player/loadout';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils';

/** How much stronger than his body a robot is; who does not say it is as strong as that. */
export const scaleOf = (strength: string | number | undefined): number =>
  (Number.parseInt(String(strength), 10) || WHOLE) / WHOLE;

/** The player's hero against a robot, ready to begin. The robot runs in once his model is there. */
export function loadRobotFight(
  entry: MonsterCampEntry,
  robot: RankEntry,
  scale: number,
): Promise<FF | undefined> {
  return ffManage.loadPve('fight/jjcFight', 0, field => {
    const screen = field.node.getComponentInChildren(ArenaFightView);
    screen?.setHpBarActive(false);
    void addEnemy(entry, scale, field).then(() => {
      if (!screen?.valid || field.node.ending) return;
      screen.ff = field;
      screen.setFightData([asFighter(playerData.getPlayerShow())], [asFighter(robot)]);
      screen.setHpBarActive(true);
    });
    return false;
  });
}

/** Answers whether he is a boss. Without his model he stays away, and the fight ends by its clock. */
export async function addEnemy([id, level]: MonsterCampEntry, scale: number, field: FF): Promise<boolean> {
  const { sysMonster } = sysData;
  const row = sysMonster.findMonsterById(id);
  if (!row || !(await enemyCache.loadEnemy(row, 1)) || !field.main?.valid) return false;
  const attr = sysMonster.getMonsterAttr(row, level);
  attr.level = 1;
  // Whole numbers: of part of a point of health no blow would take the rest.
  for (const name of ['atk', 'hp', 'def'] as const) attr[name] = Math.ceil(attr[name] * scale);
  calAttr(attr);
  const unit = enemyCache.take(row);
  if (!unit) return false;
  if (!field.valid) {
    enemyCache.freeItem(unit);
    return false;
  }
  Object.assign(unit, { mid: id, attr, hp: attr.fin_hp });
  joinFight(field, unit, 0);
  enterAlone(unit, true);
  return row.monsterType === MonsterType.boss;
}
