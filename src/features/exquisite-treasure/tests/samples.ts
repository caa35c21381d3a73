/*
 * Sample data with which the views of the treasure can be shown outside a real run. Each entry is
 * keyed by the path of a view and fills the opened view with just enough state for it to draw
 * itself.
 */
import { own, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityExquisiteTreasure } from '#features/exquisite-treasure/activity-exquisite-treasure';
import type { ActivityExquisiteLuckyBag, ActivityFudaiEff } from '#features/exquisite-treasure/lucky-bags';
import type { ActivitySelectProps } from '#features/prize-draws/activity-select-props';
import { drawRecord, showInPanel } from '#features/prize-draws/tests/in-panel';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

const TREASURE = 1_400_001;

/**
 * Takes the last prize row of group 1, so the tables must be loaded and hold that group.
 */
const choose = (view: ActivitySelectProps) =>
  view.init(sysData.sysLinglongTreasure.getLinglongTreasureRefByGroup(1)!.at(-1)!, { 1401: 1 }, () => {});

export default {
  'view/activity/activity_exquisite_treasure/activity_exquisite_treasure': (
    page: ActivityExquisiteTreasure,
  ) => {
    own({ 112003: 8 });
    showInPanel(page, TREASURE, drawRecord({ 1401: 1 }));
  },
  'view/activity/activity_exquisite_treasure/activity_exquisite_lucky_bag': (
    view: ActivityExquisiteLuckyBag,
  ) => {
    runActivity(TREASURE);
    // The record must be there before `init`, which refreshes at once and leaves the list alone
    // when there is none.
    playerData.actAlchemyData[TREASURE] = drawRecord({});
    view.init(TREASURE);
  },
  'view/activity/activity_exquisite_treasure/activity_fudai_eff': (_: ActivityFudaiEff) => {},
  'view/activity/activity_wanxiang_astrology/activity_select_props': choose,
  'view/commonSelectProps': choose,
} satisfies Samples;
