/*
 * Names the items that the manor adds to a stage's rewards: stages 3, 6 and 9 give both pairs of
 * item and amount, stage 4 an empty list.
 */
import type { StageRewards } from '#features/stages/data/stage-tables';
import { Functions } from '#state/public-def/functions';
import { HomeManorItem } from '#state/public-def/items';

const { Item_seed_2, Item_build } = HomeManorItem;

/** Every third stage. */
export default {
  [Functions.MANOR]: ({ stage }) =>
    stage % 3 === 0
      ? [
          [Item_seed_2, 2],
          [Item_build, 3],
        ]
      : [],
} satisfies StageRewards;
