/*
 * Ties `gift` and `desc` to the rows that they name elsewhere.
 */
import type { References } from './references';

export const references: References = [
  ['activityGenericTreasureHuntRef.gift', 'shopRef.id'],
  ['activityGenericTreasureHuntRef.desc', 'HelpTipsRef.refId'],
];
