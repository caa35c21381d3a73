import type { OrderGiftRow } from '#features/shop/rows';
import type { Condition } from '#state/tables/task-conditions';

/** Gifts stand two to a line. */
const COLUMNS = 2;

/** The way winds through them: to the right on the first line, back on the next. */
function alongTheWay(gifts: readonly OrderGiftRow[]): OrderGiftRow[] {
  return gifts
    .map((_, index) => gifts.slice(index, index + COLUMNS))
    .filter((_, index) => index % COLUMNS === 0)
    .flatMap((line, index) => (index % 2 === 0 ? line : line.reverse()));
}

/** Each gift opens when the one before it has been taken, and the player has come far enough. */
export function isGiftOpen(
  gift: OrderGiftRow,
  gifts: readonly OrderGiftRow[],
  taken: readonly number[],
  holds: (condition: Condition) => boolean,
): boolean {
  const way = alongTheWay(gifts);
  const before = way[way.indexOf(gift) - 1];
  return (!before || taken.includes(before.id)) && (gift.open ?? []).every(holds);
}

/** Where the way goes on from a gift. */
export function arrowsAt(index: number, count: number) {
  const lines = Math.floor((count - 1) / COLUMNS) + 1;
  const line = Math.floor(index / COLUMNS) + 1;
  const isFirst = index % COLUMNS === 0;
  const goesRight = line % 2 === 1;
  return {
    right: goesRight && isFirst,
    left: !goesRight && !isFirst,
    down: goesRight !== isFirst && line < lines,
  };
}
