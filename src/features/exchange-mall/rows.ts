import type { GiftCounts } from '#features/activities/gift-rules';

/** What the mall of an activity sells, from this day of the server on. */
export interface MallRow {
  group: number;
  areaDay: number;
  /** Rows of the shop's table. */
  gift: readonly number[];
  /** Rules and odds of the activity: a row of the help table. */
  desc: number;
}

/** The mall's part of the record of its activity. */
export interface MallRecord {
  areaDay: number;
  giftpack: GiftCounts;
}

/** The kind of reward that costs nothing. */
export const FREE = 2;
/** The operation that buys for items. */
export const BUY = 3;

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericTreasureHuntRef?: readonly MallRow[];
  }
}
