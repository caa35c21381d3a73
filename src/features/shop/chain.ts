import type { ShopRow } from '#ui/common/shop/shop-row';

type Totals = (shopId: number) => number;

/**
 * Some gifts are bought a number of times and can then be had for nothing each day, by another row that follows them.
 * Both sides ask whether a row is offered now, by how often each has been bought in all.
 */
export function isChainOffered(row: ShopRow, rows: readonly ShopRow[], totalOf: Totals): boolean {
  const { id, prevId = [], quotaExtend = 0 } = row;
  if (prevId.length === 0) return quotaExtend === 0 || totalOf(id) < quotaExtend;
  return prevId.every(previous => {
    const needed = rows.find(each => each.id === previous)?.quotaExtend ?? 0;
    return totalOf(previous) >= needed;
  });
}
