/*
 * Fills the two views of the feature with fixed previews, so that each can be shown by itself.
 */
import type { Samples } from '#debug/samples';
import type { ActivityFunctionPreviewTips } from '#features/function-preview/function-preview-tips';
import type { ActivityFunctionPreview } from '#features/function-preview/function-preview-view';
import { playerData } from '#state/player-data';

export default {
  'view/activityFunctionPreview': (view: ActivityFunctionPreview) => {
    // Has to come before init, which reads it and moves the claimed 1011 to the end.
    playerData.systemForecast = '1011';
    view.init();
  },
  'view/activityFunctionPreviewTips': (view: ActivityFunctionPreviewTips) => {
    view.show();
    view.init(1015);
  },
} satisfies Samples;
