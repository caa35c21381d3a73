/*
 * Lists stage rewards by function, as pairs of item and amount worked out from the level.
 */
import { AWAKENING_STONE, STAMP_DUST, TALENT_DROP } from '#features/role/items';
import type { StageRewards } from '#features/stages/data/stage-tables';
import { Functions } from '#state/public-def/functions';

export default {
  // He has some when talents open.
  [Functions.CAREER]: ({ level }) => [[TALENT_DROP, 10 + level]],
  // Only the dust grows: 200 at level 40.
  [Functions.AWAKENING]: ({ level }) => [
    [AWAKENING_STONE, 6],
    [STAMP_DUST, 5 * level],
  ],
} satisfies StageRewards;
