import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { TDChapterRow } from '../rows';
import { progress } from './progress';
import type { TDGameData } from './td-game-data';

/** What the waves of a run bring that had not been passed before. */
export function earnedIn(
  { id, levelAward }: TDChapterRow,
  { alreadPassWave, passWaveNum }: TDGameData,
): ItemPair[] {
  const groups = levelAward.flatMap(([wave, group]) =>
    wave > alreadPassWave && wave <= passWaveNum ? [group] : [],
  );
  const rows = sysData.sysTowerDefend.tdRewardConfig.filter(({ group }) => groups.includes(group));
  return progress.isReached(id) ? rows.flatMap(({ award }) => award) : [];
}

/** Of chapters to which the player has yet to come. */
export const PRACTICE = '尚未到达这一关，练习不计奖励';

/** For those who have won nothing yet: what there is to be won. */
export function prospectOf({ id, levelAward }: TDChapterRow, { alreadPassWave }: TDGameData): string {
  if (!progress.isReached(id)) return PRACTICE;
  const waves = levelAward.flatMap(([wave]) => (wave > alreadPassWave ? [wave] : []));
  return waves.length > 0 ? `击败第${waves.join('、')}波的首领可以获得奖励` : '这一关的奖励已经全部获得';
}
