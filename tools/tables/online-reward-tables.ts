/*
 * The first number of each reward must be an item's id.
 */
import type { References } from './references';

export const references: References = [['onlineRewardsRef.rewards.0', 'itemRef.id']];
