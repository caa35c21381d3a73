import type { ShopRow } from '#ui/common/shop/shop-row';

/** How often the player has each gift that an activity sells, by its id. */
export type GiftCounts = Record<number, number>;

export const DAILY = 1;
const MONEY = 1;

export const isFree = ({ canMoney, amount }: ShopRow): boolean => canMoney !== MONEY && amount <= 0;

/** The player cannot have it any more, or not today. A gift for nothing is given once. */
export function isGone(counts: GiftCounts, row: ShopRow): boolean {
  const count = counts[row.id] ?? 0;
  if (isFree(row)) return count > 0;
  return row.quotaNumber >= 0 && count >= row.quotaNumber;
}
