import type { ShopRow } from '#ui/common/shop/shop-row';

/** The gifts of a group; they are rows of the shop's table. */
export interface PacksRow {
  group: number;
  gift: readonly number[];
}

export interface ValuePacksRecord {
  /** How often the player has each, by its id. */
  buyGifts: Record<number, number>;
  /** Of the activity, for gifts that are limited to so many a day. */
  day: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericShopRef?: readonly PacksRow[];
  }
}

export const DAILY = 1;
const MONEY = 1;

export const isFree = ({ canMoney, amount }: ShopRow): boolean => canMoney !== MONEY && amount <= 0;

export const countOf = ({ buyGifts }: ValuePacksRecord, { id }: ShopRow): number => buyGifts[id] ?? 0;

/** The player cannot have it any more, or not today. A gift for nothing is given once. */
export function isGone(record: ValuePacksRecord, row: ShopRow): boolean {
  const count = countOf(record, row);
  if (isFree(row)) return count > 0;
  return row.quota > 0 && row.quotaNumber >= 0 && count >= row.quotaNumber;
}
