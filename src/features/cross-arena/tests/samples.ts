/*
 * Fills the cross-arena screens with made-up data, so that each can be shown without a real
 * season. season builds one record that the whole view gets as the server's answer, while the
 * grading and recess panels get it wrapped in a bare object in place of their parent view.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { CrossArenaView } from '#features/cross-arena/screen/cross-arena-view';
import { CrossArenaGradingView } from '#features/cross-arena/screen/grading-view';
import { CrossArenaRecessView } from '#features/cross-arena/screen/recess-view';
import type { CrossAreanShopView } from '#features/cross-arena/shop/cross-arean-shop';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';
import { entries } from '../../arena/tests/samples';

/** The season runs for so many seconds, and the player has done so many grading fights. */
function season(fight: number, left: number) {
  // Every third row, at i = 2, 5 and so on, becomes a robot, as the last spread overrides the
  // player's fields. The robot below is list[2], so at least three entries are needed.
  const list = entries.map(({ showInfo, score }, i) => ({
    ...showInfo,
    value: score,
    serverName: '12服 云上之城',
    ...(i % 3 === 2 ? { serverId: 0, id: i, name: '机关·天枢' } : {}),
  }));
  // A negative left puts the end of the season in the past: with -9 it closed 9 seconds ago, and
  // the next one opens in 39,991 seconds.
  const now = getSecond();
  return {
    stage: 5,
    list,
    fightIds: [200_001],
    lastRank: 4,
    lastScore: 1986,
    fight,
    win: 2,
    robot: list[2]!,
    selfInfo: { ...playerData.getPlayerShow(), value: 1120 },
    selfRank: 23,
    openTime: now - 99_999,
    closeTime: now + left,
    nextOpenTime: now + left + 40_000,
  };
}

/** A panel of the view alone. */
const panel = (fight: number, left: number) => ({ crossAreanData: season(fight, left) }) as CrossArenaView;

export default {
  'view/crossArenaView': async (view: CrossArenaView) => {
    own({ 1019: 4 });
    // Replaced before init below, so that the view loads this record.
    gameApi.arenaApi.getCrossArenaInfo = async () => season(5, 99_999);
    view.show();
    await view.init();
  },
  'view/cross_arena/grading': (node: Node) =>
    node.getComponent(CrossArenaGradingView)!.init(panel(2, 99_999)),
  'view/cross_arena/recess': (node: Node) => node.getComponent(CrossArenaRecessView)!.init(panel(5, -9)),
  'view/cross_arena/shop': (view: CrossAreanShopView) => {
    own({ 1018: 12_345 });
    view.init();
  },
} satisfies Samples;
