import { AWAKENING_STONE, STAMP_DUST, TALENT_DROP } from '#features/role/items';
import type { StageRewards } from '#features/stages/data/stage-tables';

const STAMPS_FROM = 16;

/** What talents take, later also what stamps do. */
export default {
  from: 8,
  of: ({ stage, level }) => [
    [TALENT_DROP, 10 + level],
    ...(stage < STAMPS_FROM
      ? []
      : ([
          [AWAKENING_STONE, 6],
          [STAMP_DUST, 5 * level],
        ] as [number, number][])),
  ],
} satisfies StageRewards;
