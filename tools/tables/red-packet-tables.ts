/*
 * Each reward item named here must have an item row.
 */
import type { References } from './references';

export const references: References = [['redPacketRewardsRef.rewardItem', 'itemRef.id']];
