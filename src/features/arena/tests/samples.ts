/*
 * Prepares the arena screens with made-up data, so that they can be viewed without a real ladder
 * behind them. A key names a view, and its function either replaces the answers to the requests
 * which that view makes or hands the data straight to `init`.
 */
import { answering, own, rewards } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ArenaTreasureView } from '#features/arena/lottery/treasure-view';
import type { ArenaView } from '#features/arena/screen/arena-view';
import type { ArenaViewXzds } from '#features/arena/screen/opponents';
import type { ArenaViewDzjl } from '#features/arena/screen/records';
import type { AreneViewSumUp } from '#features/arena/screen/result-view';
import type { ArenaViewReward } from '#features/arena/screen/rewards';
import type { ArenaEntry } from '#messages/records/arena';
import { gameApi } from '#startup/game-api';
import { asFighter } from '#state/player/loadout';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

const names = [
  '星野旅人',
  '青柠',
  '月影',
  '追风少年',
  '雷霆老王',
  '小山',
  '云朵',
  '夜行者',
  '白露为霜',
  '阿七',
];

/**
 * Points fall evenly from 1986 at place 1 to 1446 at place 10, and `role_type` runs through 1, 2,
 * 3 and starts over.
 */
export const entries: ArenaEntry[] = names.map((name, i) => ({
  rank: i + 1,
  score: 1986 - 60 * i,
  showInfo: {
    id: 200_000 + i,
    name,
    head: '1',
    role_type: 1 + (i % 3),
    skins: {},
    serverId: 24,
    fightScore: String(12_345_678 - 900_000 * i),
  },
}));

/**
 * A function, so that the player's looks are read when a sample opens and not when the module
 * loads.
 */
const self = (): ArenaEntry => ({ rank: 128, score: 1120, showInfo: playerData.getPlayerShow() });

/** The server knows nothing of it. */
function fillLadder(): void {
  own({ 1004: 5, 1017: 12_345 });
  const { arenaApi } = gameApi;
  arenaApi.getlist = answering({
    toplist: entries,
    selfInfo: self(),
    redpoint: 2,
  }) as typeof arenaApi.getlist;
}

/**
 * Other routes go on to the `ask` that was in place before. Calls for several routes therefore add
 * up, and for the same route the latest answer wins.
 */
function answer(route: string, data: object): void {
  const { ask } = gameApi;
  gameApi.ask = (async (asked: string, ...rest: [never]) =>
    asked === route ? data : ask.call(gameApi, asked as never, ...rest)) as unknown as typeof ask;
}

export default {
  'view/arena/arena_view': (_: ArenaView) => fillLadder(),
  'view/jjcViewxzds': async (view: ArenaViewXzds) => {
    fillLadder();
    answer('area.arenaHandler.arenaEnemyList', { list: entries.slice(0, 5), selfInfo: self() });
    view.selfInfo = self();
    await view.init();
  },
  'view/jjcViewdzjl': async (view: ArenaViewDzjl) => {
    // The age grows with the cube of the position, from 5000 to 1,080,000 seconds, so the list
    // shows both hours and days: 1 hour, 11 hours, 1 day and at the end 12 days.
    const list = entries.slice(0, 6).map(({ showInfo }, i) => ({
      targetId: 1,
      dtMill: i,
      time: getSecond() - 5000 * (i + 1) ** 3,
      showInfo,
      isAttack: i % 2,
      isWin: Number(i < 3),
      scoreAdd: i < 3 ? 20 : -10,
    }));
    answer('area.arenaHandler.arenaGetRecords', { list });
    void view.show();
    await view.init();
  },
  'view/jjcViewReward': (view: ArenaViewReward) => {
    void view.show();
    view.init(self());
  },
  'view/jjcViewSumUp': (view: AreneViewSumUp) => {
    // Index 0 is the player, who gains 20; index 1 is the second of the ladder, who loses 10. The
    // view shows its info button only if the enemy has `attrs`, hence the small object.
    const [left, right] = [self(), entries[1]!].map(({ showInfo, score }, i) => ({
      ...asFighter(showInfo ?? {}),
      score,
      scoreAdd: i === 0 ? 20 : -10,
      attrs: { 1: 1 },
    }));
    // The callback is in place before `init`, which therefore shows the share button.
    view.openShareBtn(() => {});
    view.init({ leftFights: [left!], rightFights: [right!], winSide: 0 }, 1, rewards.slice(0, 2), 20);
  },
  'view/arena/treasure': (_: ArenaTreasureView) => {
    own({ 1017: 12_345 });
    answer('connector.playerHandler.arenaLotteryInfo', { timeId: 4, select: 2, gets: '3,5' });
  },
} satisfies Samples;
