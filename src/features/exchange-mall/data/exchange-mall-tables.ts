/*
 * Names the columns of the mall's table that point to rows of other tables.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['activityGenericTreasureHuntRef.gift', 'shopRef.id'],
  ['activityGenericTreasureHuntRef.desc', 'HelpTipsRef.refId'],
];
