/*
 * Puts a half-played hunt into the player's data and opens three views on it, one for each view
 * path. Each entry calls hunt() first, because the views find their record through the activity
 * id. The main page is reached through the panel that holds it, while the other two are given the
 * id directly.
 */
import { own, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivitySearchView } from '#features/treasure-hunt/activity-search-view';
import type { ActivitySearchChooseRewards } from '#features/treasure-hunt/choose-rewards';
import type { ActivitySecrettreasurePreview } from '#features/treasure-hunt/preview';
import type { HuntRecord } from '#features/treasure-hunt/rows';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';

const [PANEL, HUNT] = [2_000_001, 3_100_001];

function hunt(): void {
  own({ 112006: 36 });
  for (const id of [PANEL, HUNT]) runActivity(id);
  // The same array serves as rows 2 to 6, so a dig written into one of them would show in all
  // five.
  const row = [0, 0, 0, 0, 1, 0];
  // Floor 7 is finished and floor 8 has one of three rewards won: slot 1 holds pool position 3 and
  // lies in block 0, whose four cells are dug. Slot 0 is still hidden, and slot 2 is known to lie
  // in block 5, where two of four cells are dug.
  const record: HuntRecord = {
    areaDay: 1,
    floor: 8,
    giftpack: {},
    getReward: { 7: [0, 1, 2], 8: [3] },
    rewardInfo: {
      7: { selectRewards: { 0: 0, 1: 1, 2: 2 }, maxRewardPos: [3, 4, 5] },
      8: { selectRewards: { 0: 1, 1: 3, 2: 4 }, maxRewardPos: [-1, 0, 5] },
    },
    clickInfo: [[1, 1, 0, 0, 0, 0], [1, 1, 0, 0, 0, 0], row, row, row, row, row],
  };
  playerData.actAlchemyData[HUNT] = record;
}

export default {
  'view/activity/activity_searchgod/activity_search_view': (page: ActivitySearchView) => {
    // The page given here is dropped, as the panel brings up its own.
    page.node.destroy();
    hunt();
    viewManage.shortLoad(DRD.viewObject.activityEveryday, async panel => {
      panel.init(PANEL);
      await panel.show();
      panel.changeToSubActivity(HUNT);
    });
  },
  'view/activity/activity_searchgod/activity_search_choose_rewards': (view: ActivitySearchChooseRewards) => {
    hunt();
    view.init(HUNT, 9);
  },
  'view/activity/activity_searchgod/activity_secrettreasure_preview': (
    view: ActivitySecrettreasurePreview,
  ) => {
    hunt();
    view.init(HUNT);
  },
} satisfies Samples;
