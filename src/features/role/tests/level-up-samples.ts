/*
 * Ties the path of the level-up view to a sample that calls `beGreat`.
 */
import { beGreat } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { PlayerLevelUpView } from '#features/role/level-up/player-level-up-view';

export default {
  'view/role/level_up_view': (_: PlayerLevelUpView) => beGreat(),
} satisfies Samples;
