import { beGreat } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityTitlesView } from '#features/titles/activity-titles-view';
import { playerData } from '#state/player-data';

export default {
  'view/tittleView': (_: ActivityTitlesView) => {
    beGreat();
    // One with four tasks.
    playerData.role._roleData.titleLevel = 7;
  },
} satisfies Samples;
