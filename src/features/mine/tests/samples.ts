/*
 * Fills the mine's views with made-up data. The letters of `rows` and the rewards in `finds` share
 * one index, which runs along each row from the top left, and `mine` joins them into the reply
 * that the view gets in place of the server's.
 */
import { answering, beGreat, own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { MineBoxView } from '#features/mine/mine-box-view';
import type { ParkMineView } from '#features/mine/park-mine-view';
import { gameApi } from '#startup/game-api';
import { getSecond } from '#state/utils';
import { BombId, DrillId, HammerId, MineralId } from '../items';
import { COLUMNS, MineType } from '../rules';

const { Mine_None, Mine_Normal, Mine_Hard, Mine_Hard_Cut, Mine_Speical_1 } = MineType;

/** By their letters: empty, soil, rock, cracked rock, treasure. */
const grounds = { '.': Mine_None, s: Mine_Normal, r: Mine_Hard, c: Mine_Hard_Cut, T: Mine_Speical_1 };
const rows = ['sr..ss', 's.s.rs', 'rs..sc', 'ss.s.s', 'rTTTss', 'sTTTrs', 'rssrss', 'ssrsss'];
const finds: Readonly<Record<number, [reward: number, count: number]>> = {
  0: [MineralId, 12],
  4: [MineralId, 5],
  10: [HammerId, 2],
  14: [BombId, 1],
  19: [MineralId, 30],
  25: [MineralId, 40],
  27: [7, 1],
  28: [DrillId, 1],
};

const mine = () => {
  // Numbers the treasure's pieces in reading order: index 25 becomes chunk 1, index 27 chunk 3,
  // and the lower row 4 to 6.
  let piece = 0;
  const cell = [...rows.join('')].map((letter, index) => {
    const type = grounds[letter as keyof typeof grounds];
    const [reward = 0, count = 0] = finds[index] ?? [];
    const place = { x: (index % COLUMNS) + 1, y: Math.floor(index / COLUMNS) + 1 };
    return { ...place, type, reward, count, chunk: type === Mine_Speical_1 ? ++piece : 0 };
  });
  const infos = Array.from({ length: COLUMNS }, () => ({ state: 1 }));
  // 348 of the 600 seconds have passed when the sample opens, so 252 are left.
  return { cell, infos, depth: 128, time: getSecond() - 348, flushtime: 600, gaoziMax: 30 };
};

export default {
  'view/mine/mine_view': (_view: ParkMineView) => {
    beGreat();
    own({ [HammerId]: 18, [MineralId]: 2460, [DrillId]: 3, [BombId]: 0 });
    // Replaced for good, so a later request gets the same mine.
    gameApi.homeApi.getMineInfo = answering(mine()) as never;
  },
  'view/mineBoxView': (view: MineBoxView) => view.initView([{ itemId: MineralId, amount: 300 }], 3),
} satisfies Samples;
