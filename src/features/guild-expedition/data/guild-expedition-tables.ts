/*
 * Names the table columns whose values must be keys elsewhere.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['guildConquersMonsterRef.monsterBuff', 'skillbuffRef.key'],
  ['guildRankingRewardRef.reward.0', 'itemRef.id'],
];
