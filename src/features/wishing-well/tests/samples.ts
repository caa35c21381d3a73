/*
 * Fills in made-up player data so that the well and its celebration can be looked at without
 * playing.
 */
import { own, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { openAlone } from '#features/activities/screen/agg-activity-container-view';
import type { ActivityWishingWellGreatRewardView } from '#features/wishing-well/activity-wishing-well-great-reward-view';
import type { ActivityWishingWellView } from '#features/wishing-well/activity-wishing-well-view';
import { chooseLevel } from '#features/wishing-well/chosen-level';
import type { WellRecord } from '#features/wishing-well/rows';
import { playerData } from '#state/player-data';

const WELL = 4_300_001;

/**
 * The numbers have to agree: 18 draws at 2 items each make 36 spent, and the copies drawn add up
 * to 18 as well, 8 in tier 1 and 10 in tier 2.
 */
const record: WellRecord = {
  timeId: 1,
  select: 4,
  consume: 36,
  lvTimes: { 2: 18 },
  consumeGet: [1],
  poolGet: { 1: [5, 1, 0, 0, 2], 2: [3, 4, 1, 0, 2], 3: [0, 0, 0, 0, 0] },
};

export default {
  /** In the view in which players see it. */
  'view/activityWishingWellView': (page: ActivityWishingWellView) => {
    page.node.destroy();
    own({ 112010: 12 });
    runActivity(WELL);
    // The level and the record must be in place before the page opens, as it draws itself from
    // both.
    chooseLevel(WELL, 2);
    playerData.actAlchemyData[WELL] = record;
    openAlone(WELL);
  },
  'view/activityWishingWellGreatRewardView': (view: ActivityWishingWellGreatRewardView) =>
    view.init([195_102, 1]),
} satisfies Samples;
