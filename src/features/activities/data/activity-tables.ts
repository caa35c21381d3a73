import type { References } from '#tools/tables/references';

export const references: References = [
  ['ActivityCommon.within', 'ActivityCommon.id'],
  ['ActivityOpen.activities', 'ActivityCommon.id'],
];
