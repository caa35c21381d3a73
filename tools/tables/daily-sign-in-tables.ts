/*
 * Ties the first entry of `reward1` to the ids of `itemRef`.
 */
import type { References } from './references';

export const references: References = [['activityGenericLoginRef.reward1.0', 'itemRef.id']];
