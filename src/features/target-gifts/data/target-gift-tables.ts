/*
 * Names the columns of targetGift that refer to other tables.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['targetGift.rewards.0', 'itemRef.id'],
  ['targetGift.jumpId', 'FunctionOpenRef.refId'],
];
