import type { Node } from '#engine/node';
import { sysData } from '#state/sys-data';
import { loadUItBossModel } from '#state/utils';

/** Monsters with their levels, of which the first is the boss; none on days without one. */
export const campOfToday = () => {
  const row = sysData.sysGuildWar.getGuildWarBossMonster();
  return (row && sysData.sysMonster.findCampById(row.monster2)?.Monstercamp) ?? [];
};

export async function loadBossOfToday(): Promise<Node | null> {
  const [boss] = campOfToday();
  return boss ? loadUItBossModel(boss[0]) : null;
}
