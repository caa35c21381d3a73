/*
 * Ties the first entry of a prize's rewards to an item's id.
 */
import type { References } from '#tools/tables/references';

export const references: References = [['onlineRewardsRef.rewards.0', 'itemRef.id']];
