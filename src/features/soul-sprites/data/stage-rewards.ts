import { CALL_ITEMS, GREAT_SPRITE_CHEST, SOUL_JADE, SPRITE_CHEST } from '#features/soul-sprites/items';
import type { StageRewards } from '#features/stages/data/stage-tables';
import { Functions } from '#state/public-def/functions';

/** From this chapter on its last boss guards better sprites. */
const GREAT = 8;

/** What raises sprites, every second stage, and new ones at the end of a chapter. */
export default {
  [Functions.SOUL_SPRITES]({ stage, level, chapter, isLast }) {
    if (isLast)
      return [
        [chapter < GREAT ? SPRITE_CHEST : GREAT_SPRITE_CHEST, 1],
        [CALL_ITEMS[1], 2],
      ];
    return stage % 2 === 1 ? [[SOUL_JADE, 5 + Math.floor(level / 2)]] : [];
  },
} satisfies StageRewards;
