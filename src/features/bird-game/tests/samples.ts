/*
 * Fills two views of the bird game with sample data: the page gets a record of day 3 with two
 * levels flown, and the flight scene gets the second row of group 1, so the tables need two rows
 * there.
 */
import type { Samples } from '#debug/samples';
import type { BirdGameScene } from '#features/bird-game/bird-game-scene';
import type { BirdSelect } from '#features/bird-game/bird-select';
import { showInPanel } from '#features/prize-draws/tests/in-panel';
import { sysData } from '#state/sys-data';

const BIRD = 2_900_001;

export default {
  'view/minigameBirdSelect': (page: BirdSelect) =>
    showInPanel(page, BIRD, {
      day: 3,
      playNum: 2,
      levelScore: { 1: 47, 2: 8 },
      rewards: { 1: [0, 1] },
      todayScore: 55,
      todayIntoNum: 2,
      totalScore: 1280,
      taskReward: [101],
      flight: null,
    }),
  'view/bird/bird_game_scene': (view: BirdGameScene) => view.init(sysData.sysBird.getRewardByGroup(1)[1]!),
} satisfies Samples;
