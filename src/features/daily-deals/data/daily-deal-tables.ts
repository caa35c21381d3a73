/*
 * Ties the goods of a deal to rows of the shop, and its bundle to a price row.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['dailyRecharge.cargo', 'shopRef.id'],
  ['dailyRecharge.bundle', 'recharge.id'],
];
