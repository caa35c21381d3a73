/*
 * Pairs columns of the wish tables that name items or a help text with the id columns they point
 * to.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['activityGenericWishRef.greatReward.0', 'itemRef.id'],
  ['activityGenericWishRef.helpId', 'HelpTipsRef.refId'],
  ['activityGenericWishLevelRef.cost.0', 'itemRef.id'],
  ['activityGenericWishPoolRef.item.0', 'itemRef.id'],
  ['activityGenericWishRewardRef.reward.0', 'itemRef.id'],
];
