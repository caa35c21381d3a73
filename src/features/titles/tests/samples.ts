import type { ActivityTitlesView } from '#features/titles/activity-titles-view';
import { beGreat } from '../../../debug/sample-data';
import type { Samples } from '../../../debug/samples';

export default {
  'view/tittleView': (_: ActivityTitlesView) => beGreat(),
} satisfies Samples;
