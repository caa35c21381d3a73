/*
 * Gifts in both tables begin with the id of an item.
 */
import type { References } from './references';

export const references: References = [
  ['DailyPropsRef.commodity.0', 'itemRef.id'],
  ['ContinuousCheckinRef.gift.0', 'itemRef.id'],
];
