import { beGreat } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityTitlesView } from '#features/titles/activity-titles-view';

export default {
  'view/tittleView': (_: ActivityTitlesView) => beGreat(),
} satisfies Samples;
