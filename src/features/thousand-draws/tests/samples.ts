/*
 * Sample states for looking at the two views without a server. Both are filled through take, the
 * same way as a real record.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityThousandPreview } from '#features/thousand-draws/activity-thousand-preview';
import type { ActivityThousandView } from '#features/thousand-draws/activity-thousand-view';
import { playerData } from '#state/player-data';

const WHEEL = 1;

function fill(): void {
  // Three tickets, so the wheel can be played.
  own({ 112015: 3 });
  playerData.role._roleData.stageId = 10_038;
  playerData.actThousand.take({
    rewardrecord: [1],
    lotteryData: { round: 2, cycle: 1, count: 6, rewards: [1, 4] },
    buyrecord: { 15002: 1, 15003: 3 },
  });
}

export default {
  'view/activityThousandView': (view: ActivityThousandView) => {
    // Comes before init, which already draws from the player data.
    fill();
    view.init(playerData.actThousand.actId);
    // Needed because init opens the milestones.
    view.changeTabInd(WHEEL);
  },
  'view/activityThousandPreview': (view: ActivityThousandPreview) => {
    fill();
    view.show();
  },
} satisfies Samples;
