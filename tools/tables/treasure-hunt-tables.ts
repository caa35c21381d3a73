/*
 * Pairs columns of the treasure hunt tables with the id columns they point to: costs and rewards
 * name items, a great reward names a pool.
 */
import type { References } from './references';

export const references: References = [
  ['activityGenericTreasureHuntRewardRef.cost.0', 'itemRef.id'],
  ['activityGenericTreasureHuntRewardRef.reward.0', 'itemRef.id'],
  ['activityGenericTreasureHuntRewardRef.greatReward', 'activityGenericTreasureHuntPoolRef.id'],
  ['activityGenericTreasureHuntPoolRef.reward.0', 'itemRef.id'],
];
