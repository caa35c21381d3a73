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
