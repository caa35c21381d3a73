/*
 * Opens the views of the three draws, and some that belong to them, with made-up states of a
 * player. Entries put items, a running activity or a record in place where they are wanted, and
 * then fill the view. Whole pages go through `showInPanel`, which shows them within the panel of
 * the day, while windows get their values directly by `init`.
 */
import type { ActivityAlchemyTable } from '#features/alchemy-table/activity-alchemy-table';
import type { ActivityChooseRewards } from '#features/alchemy-table/activity-choose-rewards';
import type { ActivityCrystalTreasure } from '#features/astrology/activity-crystal-treasure';
import type { ActivityWanxiangAstrology } from '#features/astrology/activity-wanxiang-astrology';
import type { ActivityExquisiteTreasure } from '#features/exquisite-treasure/activity-exquisite-treasure';
import type { ActivityExquisiteLuckyBag, ActivityFudaiEff } from '#features/exquisite-treasure/lucky-bags';
import type { ActivitySelectProps } from '#features/prize-draws/activity-select-props';
import type { PrizeDrawRecord } from '#features/prize-draws/rows';
import type { WonCards } from '#features/prize-draws/won-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { own, runActivity } from '../../../debug/sample-data';
import type { Samples } from '../../../debug/samples';

const PANEL = 2_000_001;
const [ASTROLOGY, TREASURE, ALCHEMY] = [3_000_001, 1_400_001, 2_100_001];

/**
 * One record serves both the stars and the treasure, so it mixes their ids: milestones 3001 and
 * 3002 belong to the stars, 1401 to the treasure. At 63 draws the stars still have the milestone
 * for 50 waiting.
 */
const record = (choices: Record<number, number>): PrizeDrawRecord => ({
  areaDay: 1,
  totalNum: 63,
  times: 35,
  selectRewards: choices,
  getRewards: [3001, 3002, 1401],
  giftpack: { 30001: 1, 14101: 1, 14103: 3 },
});

/**
 * `round` 1 is the second ring, with three of its eight places open. `select_reward_ids` becomes
 * [0] when two or more are chosen and is empty otherwise.
 */
const alchemy = (chosen: [number, number][]) => ({
  areaDay: 1,
  round: 1,
  round_ids: [0, 3, 4],
  select_rewards: chosen,
  select_reward_ids: chosen.slice(1, 2).map((_, i) => i),
});

/** Opens the page where players find it: below the tabs of the day, which leave it less room. */
function showInPanel(page: ViewObject, actId: number, known: object): void {
  // The page that was passed in goes away, as the panel opens one of its own.
  page.node.destroy();
  for (const id of [PANEL, actId]) runActivity(id);
  playerData.actAlchemyData[actId] = known;
  viewManage.shortLoad(DRD.viewObject.activityEveryday, async panel => {
    // The panel has its id before it shows, and changes to the activity only after `show` has
    // finished.
    panel.init(PANEL);
    await panel.show();
    panel.changeToSubActivity(actId);
  });
}

export default {
  'view/activity/activity_wanxiang_astrology/activity_wanxiang_astrology': (
    page: ActivityWanxiangAstrology,
  ) => {
    own({ 112005: 136 });
    // Position 0 counts as chosen: the first reward of the great prize 3001.
    showInPanel(page, ASTROLOGY, record({ 3001: 0 }));
  },
  'view/activity/activity_wanxiang_astrology/activity_crystal_treasure': (view: ActivityCrystalTreasure) => {
    runActivity(ASTROLOGY);
    playerData.actAlchemyData[ASTROLOGY] = record({});
    view.init(ASTROLOGY);
  },
  'view/activity/activity_wanxiang_astrology/activity_select_props': (view: ActivitySelectProps) =>
    view.init(sysData.sysLinglongTreasure.getLinglongTreasureRefByGroup(1)!.at(-1)!, { 1401: 1 }, () => {}),
  'view/activity/activity_exquisite_treasure/activity_exquisite_treasure': (
    page: ActivityExquisiteTreasure,
  ) => {
    own({ 112003: 8 });
    // 1401 has its second reward chosen. 1402 offers several as well but has no choice, so
    // `rewardOf` finds nothing for it.
    showInPanel(page, TREASURE, record({ 1401: 1 }));
  },
  'view/activity/activity_exquisite_treasure/activity_exquisite_lucky_bag': (
    view: ActivityExquisiteLuckyBag,
  ) => {
    runActivity(TREASURE);
    playerData.actAlchemyData[TREASURE] = record({});
    view.init(TREASURE);
  },
  'view/activity/activity_exquisite_treasure/activity_fudai_eff': (_: ActivityFudaiEff) => {},
  'view/activity/won_cards': async (view: WonCards) => {
    await view.show();
    view.init('福袋开启', [
      { itemId: 112_003, amount: 170 },
      { itemId: 1006, amount: 1000 },
      { itemId: 3010, amount: 8 },
      { itemId: 1008, amount: 15 },
    ]);
  },
  'view/activity/activity_everyday/activity_alchemy_table': (page: ActivityAlchemyTable) => {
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
    // `init` gets the id of the activity and no record, so the record is put in place first.
    playerData.actAlchemyData[ALCHEMY] = alchemy([]);
    view.init(0, ALCHEMY, 1);
  },
} satisfies Samples;
