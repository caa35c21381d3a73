/*
 * Pairs columns that hold activities with the ids they refer to.
 */
import type { References } from './references';

export const references: References = [
  ['ActivityCommon.within', 'ActivityCommon.id'],
  ['ActivityOpen.activities', 'ActivityCommon.id'],
];
