/*
 * Sets up sample states for the table page and for the dialog that chooses grand prizes. Both use
 * the same half-opened second ring; they differ in whether grand prizes have been chosen.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityAlchemyTable } from '#features/alchemy-table/activity-alchemy-table';
import type { ActivityChooseRewards } from '#features/alchemy-table/activity-choose-rewards';
import { showInPanel } from '#features/prize-draws/tests/in-panel';
import { playerData } from '#state/player-data';

const ALCHEMY = 2_100_001;

/**
 * The index in `map` starts again at 0 after the slice, so two or more choices mark the first as
 * won, and fewer mark none.
 */
const alchemy = (chosen: [number, number][]) => ({
  areaDay: 1,
  round: 1,
  round_ids: [0, 3, 4],
  select_rewards: chosen,
  select_reward_ids: chosen.slice(1, 2).map((_, i) => i),
});

export default {
  'view/activity/activity_everyday/activity_alchemy_table': (page: ActivityAlchemyTable) => {
    // Enough for one draw at 2 coins, but not for the 5 places left, which cost 10.
    own({ 112002: 8 });
    showInPanel(
      page,
      ALCHEMY,
      alchemy([
        [0, 1],
        [2, 0],
        [3, 0],
      ]),
    );
  },
  'view/activity/activity_everyday/activity_choose_rewards': (view: ActivityChooseRewards) => {
    // Stored before `init`, which draws nothing when there is no record.
    playerData.actAlchemyData[ALCHEMY] = alchemy([]);
    view.init(0, ALCHEMY, 1);
  },
} satisfies Samples;
