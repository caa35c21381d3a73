/*
 * Ties the gift rows to the items and functions they name.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['rolesSprintTaskRef.reward.0', 'itemRef.id'],
  ['rolesSprintTaskRef.jumpId', 'FunctionOpenRef.refId'],
];
