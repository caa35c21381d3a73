/*
 * Opens the pavilion view for a look at it, with three sign-ins and one purchase put into the
 * player data first.
 */
import type { Samples } from '#debug/samples';
import type { ActivityPavilionView } from '#features/pavilion/activity-pavilion-view';
import { playerData } from '#state/player-data';

export default {
  'view/activityPavilionView': (view: ActivityPavilionView) => {
    playerData.pavilionData.setPavilionDayMsg({ shopInfo: { viewSignDay: 3, viewDailys: { 1: 1 } } });
    view.show();
  },
} satisfies Samples;
