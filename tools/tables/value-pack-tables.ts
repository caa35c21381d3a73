/*
 * Pairs the gift column of the generic shop activity with the shop id that it names.
 */
import type { References } from './references';

export const references: References = [['activityGenericShopRef.gift', 'shopRef.id']];
