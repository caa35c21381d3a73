/*
 * Adds artifact materials to stage rewards: dust, which grows with the level, and scrolls, or
 * cores with stone boxes.
 */
import { ARTIFACT_DUST, ARTIFACT_SCROLL, SOUL_STONE_BOX } from '#features/artifacts/items';
import type { StageRewards } from '#features/stages/data/stage-tables';
import { Functions } from '#state/public-def/functions';
import { artifactCores } from './artifact-tables';

/** Every second stage; the last boss of a chapter guards a core. */
export default {
  [Functions.ARTIFACTS]({ stage, level, chapter, isLast }) {
    if (isLast) {
      // Wraps round the list of five: chapter 1 takes index 2, chapter 4 index 0, and chapter 9
      // index 0 again.
      const core = artifactCores[(chapter + 1) % artifactCores.length]!;
      return [
        [core, 10],
        [SOUL_STONE_BOX, 5],
      ];
    }
    if (stage % 2 === 1) return [];
    return [
      [ARTIFACT_DUST, 5 + level],
      [ARTIFACT_SCROLL, 2],
    ];
  },
} satisfies StageRewards;
