/*
 * Declares that the first value in each answer reward is an item id.
 */
import type { References } from '#tools/tables/references';

export const references: References = [['guildParameterRef.AnswerRewards.0', 'itemRef.id']];
