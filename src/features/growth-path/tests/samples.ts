/*
 * Puts fixed growth records into the player data and then shows a view, so that it has something
 * to draw from the start. The two task samples share one set of records; the gift sample sets only
 * gift counts.
 */
import type { Samples } from '#debug/samples';
import type { ActivityGrowthPathView } from '#features/growth-path/growth-path-view';
import { playerData } from '#state/player-data';

function startPath(): void {
  const [done, claimed] = [1, 2];
  // Task 24014 has progress below but no entry here, which `stateOf` reads as running.
  playerData.chongchiGiftPack = { 24011: claimed, 24012: done, 24013: claimed };
  playerData.taskProgress = { 24011: -1, 24012: 12, 24013: -1, 24014: 1 };
  playerData.chongchiRewards = [];
}

export default {
  'view/activityGrowthPath': (view: ActivityGrowthPathView) => {
    startPath();
    void view.show();
  },
  'view/activityGrowthPathKaiFu': (view: ActivityGrowthPathView) => {
    startPath();
    void view.show();
  },
  'view/activityGrowthPathGift': (view: ActivityGrowthPathView) => {
    playerData.kaifuGiftPack = { 101: 1, 102: 1 };
    void view.show();
  },
} satisfies Samples;
