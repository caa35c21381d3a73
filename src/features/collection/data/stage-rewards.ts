import { CARD_DUST, pieceOf } from '#features/collection/items';
import type { StageRewards } from '#features/stages/data/stage-tables';
import { Functions } from '#state/public-def/functions';

/** The simpler cards come to everybody, piece by piece; the others are for those who draw. */
const SIMPLE = 8;

export default {
  [Functions.COLLECTION]: ({ chapter, isLast }) =>
    isLast
      ? [
          [pieceOf(1 + (chapter % SIMPLE)), 20],
          [CARD_DUST, 40],
        ]
      : [],
} satisfies StageRewards;
