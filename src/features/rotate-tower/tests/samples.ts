/*
 * Fills the tower's page, list of bosses and result view with made-up data for the debug samples.
 * Each entry calls fightOften first, so that playerData holds the same tower state before the view
 * is initialised.
 */
import { rewards } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { DungeonRotateTowerView } from '#features/rotate-tower/dungeon-rotate-tower-view';
import type { DungeonRTBossInfoView } from '#features/rotate-tower/dungeon-rt-boss-info-view';
import type { DungeonRTResultView } from '#features/rotate-tower/dungeon-rt-result-view';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

function fightOften(): void {
  // The period began 25 hours ago and ends in about 47, counted from the moment of the call, so it
  // is running whenever a sample is shown.
  const [begin, end] = [getSecond() - 90_000, getSecond() + 170_000];
  const { rotateTowerData } = playerData;
  rotateTowerData.rotateTowerInfo = { area: 2, type: 3, diff: 9, selfRank: 12, hurt: 12_345_678, begin, end };
}

export default {
  'view/rotate_tower/page': (page: Node) => {
    fightOften();
    page.getComponent(DungeonRotateTowerView)!.initView();
  },
  'view/rotate_tower/bosses': (view: DungeonRTBossInfoView) => {
    fightOften();
    void view.show();
    view.init();
  },
  'view/dungeonRTResultView': (view: DungeonRTResultView) => {
    fightOften();
    view.show();
    view.init(playerData.rotateTowerData.config!, true, 12_345_678, rewards.slice(0, 5));
  },
} satisfies Samples;
