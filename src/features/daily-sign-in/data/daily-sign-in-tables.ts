/*
 * Ties the first number of each reward pair to an item.
 */
import type { References } from '#tools/tables/references';

export const references: References = [['activityGenericLoginRef.reward1.0', 'itemRef.id']];
