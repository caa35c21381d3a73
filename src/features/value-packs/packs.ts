import type { GiftCounts } from '#features/activities/gift-rules';

/** The gifts of a group; they are rows of the shop's table. */
export interface PacksRow {
  group: number;
  gift: readonly number[];
}

export interface ValuePacksRecord {
  buyGifts: GiftCounts;
  /** Of the activity, for gifts that are limited to so many a day. */
  day: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericShopRef?: readonly PacksRow[];
  }
}
