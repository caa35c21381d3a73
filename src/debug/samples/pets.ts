/*
 * Opens the two reward views by passing each a fixed id through init; no player data is prepared.
 */
import type { PetGetRewardView } from '#features/pets/pet-get-reward-view';
import type { SkillGetRewardView } from '#features/skills/skill-get-reward-view';
import type { Samples } from '../samples';

export default {
  'view/skillGetRewardView': (view: SkillGetRewardView) => view.init(21_101),
  'view/petGetRewardView': (view: PetGetRewardView) => view.init(11_206, 0),
} satisfies Samples;
