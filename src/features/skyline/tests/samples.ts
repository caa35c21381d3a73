/*
 * Fills the board and its popups with made-up data, so that they can be looked at without a game
 * behind them.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { showInPanel } from '#features/prize-draws/tests/in-panel';
import type { SkyLineBuildDetail, SkyLineViewPointSelect, SkyLineViewRecord } from '#features/skyline/popups';
import type { SkyLineView } from '#features/skyline/sky-line-view';
import { sysData } from '#state/sys-data';

const SKYLINE = 3_400_001;

export default {
  'view/activity/activity_skyline/activity_skyline_view': (page: SkyLineView) => {
    own({ 112008: 128, 112009: 12 });
    // Levels run 0, 2, 4, 1, 3 round the 24 squares, so neighbours differ. A `luckyLive` above 0
    // puts the lucky piece on the ring, four squares ahead of the player.
    showInPanel(page, SKYLINE, {
      day: 2,
      pos: 5,
      map: Array.from({ length: 24 }, (_, i) => (i * 7) % 5),
      luckyPos: 9,
      luckyLive: 2,
      todayForwardTime: 6,
      allForwardTime: 18,
      buildLv: 40,
      numReward: { 1: 1, 2: 1 },
      taskReward: {},
      log: [[4, 2]],
    });
  },
  'view/activity/activity_skyline/point_select': (_view: SkyLineViewPointSelect) => own({ 112009: 12 }),
  'view/activity/activity_skyline/build_detail': (view: SkyLineBuildDetail) => {
    // Needs at least nine squares in group 1, and at least four entries in the reward list of the
    // ninth.
    const row = sysData.sysActGeneric.getCurrSkyLineMapRef(1)[8]!;
    view.setData({ row, level: 3 }, row.name, 3, [row.reward[2]!], [row.reward[3]!]);
  },
  'view/activity/activity_skyline/record': (view: SkyLineViewRecord) =>
    view.setRecord(Array(10).fill('<color=#bb6c2c>图书馆街</color>升级为<color=#bb6c2c>4级</color>')),
} satisfies Samples;
