import type { StageRewards } from '#features/stages/data/stage-tables';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { RELIC_DUST } from '#state/public-def/materials';

/** What strengthens their slots, every second stage, and draws at the end of a chapter. */
export default {
  [Functions.RELICS]({ stage, level, isLast }) {
    if (isLast) return [[ItemIdStatic.ItemReliqueCoin, 10]];
    return stage % 2 === 0 ? [[RELIC_DUST, 10 + level]] : [];
  },
} satisfies StageRewards;
