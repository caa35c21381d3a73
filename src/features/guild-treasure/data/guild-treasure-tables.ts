/*
 * Declares that the item ids in `TreasureHuntRewards` are ids of `itemRef`.
 */
import type { References } from '#tools/tables/references';

export const references: References = [['guildParameterRef.TreasureHuntRewards.0', 'itemRef.id']];
