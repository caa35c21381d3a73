import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** From above these shares of the way to the cap on. */
const grades: [above: number, name: string][] = [
  [0.9, '巅峰'],
  [0.6, '高阶'],
  [0.3, '中阶'],
];

/** How far the level has come between the caps of the last title and of this one. */
export function gradeName(level: number, cap: number, lastCap = 0): string {
  const share = (level - lastCap) / (cap - lastCap);
  return grades.find(([above]) => share > above)?.[1] ?? '初阶';
}

/** Where the player's level stands, and what stops it. */
export function levelState() {
  const { level = 1, titleLevel = 1 } = playerData.role._roleData;
  const { sysHero, sysTitles } = sysData;
  const [title] = sysTitles.getTitleByLevel(titleLevel);
  const [last] = sysTitles.getTitleByLevel(titleLevel - 1);
  const cap = title?.lv ?? sysHero.levelRef.length;
  return {
    level,
    titleLevel,
    cap,
    titleName: `${title?.name ?? ''}-${gradeName(level, cap, last?.lv)}`,
    /** There is no higher level under any title. */
    isTop: level >= sysHero.levelRef.length,
    isCapped: level >= cap,
    need: sysHero.findByExpLevelRef(level)?.consume ?? 0,
  };
}
