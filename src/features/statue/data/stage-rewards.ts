/*
 * Says what a stage brings for the statue. The end of a chapter is asked about first, so an even
 * one pays too; at level 3 the usual pair is 13 and 23.
 */
import type { StageRewards } from '#features/stages/data/stage-tables';
import { STATUE_STONE } from '#features/statue/items';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';

const { ItemIdGongpin, ItemIdHomePrayAdvance } = ItemIdStatic;

/** Every second stage, and at the end of a chapter. */
export default {
  [Functions.STATUE]({ stage, level, isLast }) {
    if (isLast) return [[ItemIdHomePrayAdvance, 5]];
    if (stage % 2 === 0) return [];
    return [
      [STATUE_STONE, 10 + level],
      [ItemIdGongpin, 20 + level],
    ];
  },
} satisfies StageRewards;
