/*
 * Ties two columns of `dailyRecharge` to the ids of other tables.
 */
import type { References } from './references';

export const references: References = [
  ['dailyRecharge.cargo', 'shopRef.id'],
  ['dailyRecharge.bundle', 'recharge.id'],
];
