/*
 * Ties the activity ids in three tables to the ids of ActivityCommon.
 */
import type { References } from '#tools/tables/references';

export const references: References = [
  ['ActivityOpen.activities', 'ActivityCommon.id'],
  ['activityGenericRef.activityGroup', 'ActivityCommon.id'],
  ['activityGenericPanelRef.activity', 'ActivityCommon.id'],
];
