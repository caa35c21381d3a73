/*
 * Fills the client's data with a study in progress before either of two study views is shown; the
 * views differ in which talent is selected.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ParkStudyUpgradeView } from '#features/study/park-study-upgrade-view';
import type { ParkStudyView } from '#features/study/park-study-view';
import { HomeStudyData } from '#features/study/study-data';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getSecond } from '#state/utils';

function prepare(chosen: number): void {
  own({ 60004: 12_345, 1005: 48 });
  // Ids come from the position, starting at 1, so talent 5, the one being studied, is at level 2.
  const talent = [8, 8, 3, 5, 2, 1].map((lv, i) => ({ id: i + 1, lv }));
  playerData.study = Object.assign(new HomeStudyData({ cur_tid: 5, talent }), { studynum: chosen });
  // The end lies 7199 seconds ahead, so the remaining time starts one second short of two hours.
  playerData.cycle.cycledata[CycleOperType.HomeTalentEnd] = getSecond() + 7199;
  playerData.guideData[18] = 1;
}

export default {
  'view/study/study_view': (_view: ParkStudyView) => prepare(5),
  'view/parkStudyUpgradeView': (view: ParkStudyUpgradeView) => {
    prepare(1);
    view.showStudyDesc(1);
  },
} satisfies Samples;
