/*
 * Sets up one activity as a prize draw, with costs, prizes and milestones chosen by the `group` of
 * the run. The one `luckyBags` object serves both the draw and the goods of `shopGift`, so both
 * work with the same list and the same `giftpack`.
 */
import { ActivityGifts } from '#server/activities/activity-gifts';
import { prizeDraw } from '#server/activities/prize-draws';
import type { Feature } from '#server/feature';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { ItemIdStatic } from '#state/public-def/items';
import { rechargeType } from '#state/public-def/recharge';

const { EXQUISITE_TREASURE: TREASURE } = ACTIVITY_MODE_TYPE;

/**
 * A table that is undefined counts as empty, so its group simply has no rows.
 */
const rowsOf = <Row extends { group: number }>(rows: readonly Row[] = [], group: number) =>
  rows.filter(row => row.group === group);

const luckyBags = new ActivityGifts(
  TREASURE,
  ({ group }) => rowsOf(tables.linglongTreasureShop, group)[0]?.gift ?? [],
  ({ giftpack }) => giftpack,
);

/** Prizes of which the greatest comes in time for everybody. */
export default {
  activities: {
    [TREASURE]: prizeDraw({
      costOf: () => ItemIdStatic.ItemExquisiteConin,
      prizesOf: ({ group }) => rowsOf(tables.linglongTreasureRef, group),
      milestonesOf: ({ group }) => rowsOf(tables.linglongTreasureReward, group),
      gifts: luckyBags,
    }),
  },
  goods: { [rechargeType.shopGift]: luckyBags.goods },
} satisfies Feature;
