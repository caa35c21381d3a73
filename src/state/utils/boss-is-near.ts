import { playerData } from '../player-data';
import { ports } from '../ports';

/** Who fights a boss with others does nothing else meanwhile. Tells him so, and answers true, if he is there. */
export function bossIsNear(what: string): boolean {
  const isThere = !!playerData.wildBossData?.isInBossMap;
  if (isThere) ports.viewManage.showTips(`处于boss场景中，无法${what}`);
  return isThere;
}
