/*
 * Ties the first number of each reward to an item's id.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['sideAwardRef.reward.0', 'itemRef.id'],
  ['desktopAwardRef.reward.0', 'itemRef.id'],
];
