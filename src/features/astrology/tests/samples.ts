/*
 * Sets up the two star views with sample data, so that they can be shown without a real run of the
 * activity.
 */
import { own, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ActivityCrystalTreasure } from '#features/astrology/activity-crystal-treasure';
import type { ActivityWanxiangAstrology } from '#features/astrology/activity-wanxiang-astrology';
import { drawRecord, showInPanel } from '#features/prize-draws/tests/in-panel';
import { playerData } from '#state/player-data';

const ASTROLOGY = 3_000_001;

export default {
  'view/activity/activity_wanxiang_astrology/activity_wanxiang_astrology': (
    page: ActivityWanxiangAstrology,
  ) => {
    // 136 stones are more than 100, so the hint for a hundred draws is shown too.
    own({ 112005: 136 });
    showInPanel(page, ASTROLOGY, drawRecord({ 3001: 0 }));
  },
  'view/activity/activity_wanxiang_astrology/activity_crystal_treasure': (view: ActivityCrystalTreasure) => {
    runActivity(ASTROLOGY);
    // init() gets just the id, so the record is put in place before it.
    playerData.actAlchemyData[ASTROLOGY] = drawRecord({});
    view.init(ASTROLOGY);
  },
} satisfies Samples;
