/*
 * Makes the ground of the mine out of luck that is bound to the player and the depth. It relies on
 * luckOf giving the same draws for the same arguments: the two rows of a treasure are made by
 * separate calls of rowAt and still have to agree on its kind and place. The first grid is made of
 * such rows, and further ones are asked for as the player goes down. Places in the grid count from
 * 1, while depth counts from the surface.
 */
import { BombId, DrillId, HammerId, MineralId } from '#features/mine/items';
import { COLUMNS, FIRST_ITEM, indexAt, MineType, ROWS } from '#features/mine/rules';
import type { MineCell } from '#messages/connector/home-res-handler';
import { runsOf } from '#server/activities';
import type { Player } from '#server/players';
import { luckOf, type Random } from '#server/random';
import { tables } from '#server/tables';
import { ACTIVITY_MODE_TYPE, SystemActiveType } from '#state/public-def/activities';
import { HomeManorItem, ItemIdStatic } from '#state/public-def/items';

type Goods = Pick<MineCell, 'reward' | 'count'>;

const NOTHING: Goods = { reward: 0, count: 0 };
/** Of an event. */
const BOX: Goods = { reward: 1, count: 1 };

const { Item_seed_2, Item_seed_3, Item_build } = HomeManorItem;
const { ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;

/** What lies in the ground, by how often: the amount lies between the two numbers. */
type Find = readonly [weight: number, item: number, least: number, most: number];

/**
 * The weights add up to 100 in this table and the two below, so they read as percentages. Item 0
 * stands for no find.
 */
const inSoil: readonly Find[] = [
  [60, 0, 0, 0],
  [32, MineralId, 2, 6],
  [4, HammerId, 1, 2],
  [2, Item_build, 1, 2],
  [2, Item_seed_2, 1, 1],
];

const inRock: readonly Find[] = [
  [70, MineralId, 6, 14],
  [12, HammerId, 2, 4],
  [8, Item_build, 2, 4],
  [5, ItemIdSpeedUp, 1, 1],
  [5, BombId, 1, 1],
];

const inTreasure: readonly Find[] = [
  [50, MineralId, 20, 40],
  [20, ItemIdGold, 5, 15],
  [10, Item_seed_3, 1, 2],
  [10, ItemIdSpeedUp, 1, 2],
  [5, DrillId, 1, 1],
  [5, BombId, 1, 1],
];

function find(luck: Random, finds: readonly Find[]): Goods {
  const [, reward, least, most] = luck.weighted(finds, ([weight]) => weight)!;
  // One is added so that the upper number can come up: for 2 to 6, below(5) gives 0 to 4 and the
  // count is 2 to 6.
  const count = least + luck.below(most - least + 1);
  return reward ? { reward, count } : NOTHING;
}

const HOLLOW = 0.05;
const BOXES = 0.15;
/** Rock gets more frequent the deeper it goes, down to a depth. */
const rockAt = (depth: number): number => 0.12 + 0.28 * Math.min(1, depth / 400);

/** Treasures are two rows high: the ground is made in such layers. */
const LAYER = 2;
/**
 * The narrow treasure is tried first, and the wide one only if that fails. A from has to be a
 * multiple of LAYER, or the two rows of a layer would disagree on whether the treasure is there.
 */
const treasures = [
  { type: MineType.Mine_Speical_1, columns: 3, chance: 0.14, from: 6 },
  { type: MineType.Mine_Speical_2, columns: 4, chance: 0.05, from: 40 },
] as const;

const hasEvent = (player: Player): boolean =>
  runsOf(player, ACTIVITY_MODE_TYPE.SYSTEM_ACTIVE).some(
    ({ group, isOver }) =>
      !isOver &&
      tables.activeActivityCfg?.find(row => row.group === group)?.activityType ===
        SystemActiveType.homeResBox,
  );

/** A row of the player's ground, by its depth from 1, as it is before anybody digs there. */
export function rowAt(player: Player, depth: number, y: number): MineCell[] {
  // Depths 7 and 8 both fall into layer 3, as its rows 0 and 1.
  const layer = Math.floor((depth - 1) / LAYER);
  const luck = luckOf('mine', player.id, layer);
  const row = (depth - 1) % LAYER;
  const treasure = treasures.find(({ chance, from }) => luck.next() < chance && depth > from);
  // Keeps the whole treasure inside the grid: with six columns, one of four can begin at 0, 1 or
  // 2.
  const left = treasure ? luck.below(COLUMNS - treasure.columns + 1) : 0;
  const ground = luckOf('ground', player.id, depth);
  const boxes = hasEvent(player);
  return Array.from({ length: COLUMNS }, (_, column): MineCell => {
    const place = { x: column + 1, y };
    if (treasure && column >= left && column < left + treasure.columns) {
      // Pieces are numbered from 1, row by row: a treasure of three columns has 1 to 3 above and 4
      // to 6 below.
      const chunk = row * treasure.columns + column - left + 1;
      return { ...place, type: treasure.type, chunk, ...find(ground, inTreasure) };
    }
    const chance = ground.next();
    if (chance < HOLLOW) return { ...place, type: MineType.Mine_None, ...NOTHING };
    // The same draw tells hollow, rock and soil apart. At depth 200 the share of rock is 0.12 +
    // 0.28 * 0.5 = 0.26, so draws from 0.05 up to 0.31 are rock and higher ones soil.
    const isRock = chance < HOLLOW + rockAt(depth);
    const goods = find(ground, isRock ? inRock : inSoil);
    // A box never pushes out a find whose id is FIRST_ITEM or more.
    const isBox = boxes && ground.next() < BOXES;
    return {
      ...place,
      type: isRock ? MineType.Mine_Hard : MineType.Mine_Normal,
      ...(isBox && (goods.reward ?? 0) < FIRST_ITEM ? BOX : goods),
    };
  });
}

export const firstGrid = (player: Player): MineCell[] =>
  Array.from({ length: ROWS }, (_, i) => rowAt(player, i + 1, i + 1)).flat();

/**
 * Without the bounds a column past the edge would land in the next row: with six columns, x 7 of
 * row 1 has the index of x 1 in row 2.
 */
export const cellAt = (cells: MineCell[], x: number, y: number): MineCell | undefined =>
  x >= 1 && x <= COLUMNS && y >= 1 && y <= ROWS ? cells[indexAt(x, y)] : undefined;
