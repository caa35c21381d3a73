/*
 * Declares that the item ids in the sign-in rewards refer to rows of itemRef.
 */
import type { References } from '#tools/tables/references';

export const references: References = [['sevenSignAwardRef.reward.0', 'itemRef.id']];
