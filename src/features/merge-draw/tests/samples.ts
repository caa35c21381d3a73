/*
 * Opens the page with sample data: the page handed in is destroyed, and the activity is shown in
 * its container instead.
 */
import { own, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import type { ActivityMSPrizeDrawView } from '#features/merge-draw/prize-draw-view';
import { playerData } from '#state/player-data';

const DRAW = 3_800_001;

export default {
  /** In the view in which players see it. */
  'view/activityMergeServersPrizeDraw': (page: ActivityMSPrizeDrawView) => {
    page.node.destroy();
    own({ 1006: 240 });
    runActivity(DRAW);
    // Fills the bar of box 1 partly, to 32.
    playerData.actAlchemyData[DRAW] = { luck: { 1: 32 } };
    openAlone(DRAW);
  },
} satisfies Samples;
