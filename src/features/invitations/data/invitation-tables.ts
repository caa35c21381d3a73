/*
 * Tells which columns of the invitation tables must hold ids of other tables.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['shareRewardsRef.Rewards.0', 'itemRef.id'],
  ['shareRewardsRef.ad', 'shareAdRef.ID'],
];
