/*
 * Sets up three minigame views with made-up data so that they can be shown without a running game.
 * The entries are keyed by view path, and each gets the view and fills it through its own setData
 * or initData.
 */
import { pairs, rewards, runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { CardOverView } from '#features/minigames/card-over-view';
import type { MinigameRank } from '#features/minigames/minigame-rank';
import type { MinigameTaskView } from '#features/minigames/minigame-task-view';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';

const BIRD = 2_900_001;

/**
 * Against the progress [36, 700, 700] below, task 1 is unfinished, task 2 can be claimed and task
 * 3 is claimed, so the list reads 2, 1, 3.
 */
const tasks = [1, 2, 3].map(id => ({
  id,
  group: 1,
  name: '累计获得600积分',
  condit: [id, 600] as const,
  reward: pairs.slice(0, id),
}));

export default {
  'view/minigame/card_over_view': (view: CardOverView) => view.setData(rewards, true, '本局得分：1280'),
  'view/minigameBirdTask': (view: MinigameTaskView) =>
    view.initData(
      BIRD,
      tasks,
      () => ({ claimed: [3], progress: [36, 700, 700] }),
      async () => true,
    ),
  'view/minigameRank': (view: MinigameRank) => {
    runActivity(BIRD);
    const own = playerData.getPlayerShow();
    const list = Array.from({ length: 12 }, (_, i) => ({
      ...own,
      value: 1_234_567 - i,
      valueStr: String(i + 1),
    }));
    // Rank 7 must match list[6], whose valueStr is '7'.
    gameApi.activityApi.onRankGet = (async () => ({ list, selfRank: 7, selfInfo: list[6] })) as never;
    view.initData(BIRD, 0, [{ section: [1, 1], reward: pairs }], '积分');
  },
} satisfies Samples;
