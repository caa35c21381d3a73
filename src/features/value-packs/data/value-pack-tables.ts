/*
 * Requires every gift of a pack to exist in the shop's table.
 */
import type { References } from '#tools/tables/references';

export const references: References = [['activityGenericShopRef.gift', 'shopRef.id']];
