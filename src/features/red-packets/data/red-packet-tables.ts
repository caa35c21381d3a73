/*
 * Ties the `rewardItem` of a red packet row to an item's `id`.
 */
import type { References } from '#tools/tables/references';

export const references: References = [['redPacketRewardsRef.rewardItem', 'itemRef.id']];
