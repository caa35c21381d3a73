import type { MallRecord } from '#features/exchange-mall/rows';
import type { ItemPair } from '#state/public-def/items';

export interface HuntFloorRow {
  group: number;
  floor: number;
  /** Rows hold from this day of the server on. */
  timeId: number;
  /** Great rewards that lie on the floor. */
  greatRewardNum: number;
  /** Pool from which they are chosen. */
  greatReward: number;
  /** Of a dig. */
  cost: ItemPair;
  /** What a cell can bring; each is as likely as the others. */
  reward: readonly ItemPair[];
  desc: string;
  /** What makes players want to come so far. */
  showGreatReward?: ItemPair;
}

export interface HuntPoolRow {
  id: number;
  reward: readonly ItemPair[];
}

export interface HuntRecord extends MallRecord {
  floor: number;
  rewardInfo: Record<number, HuntFloor>;
  /** By floor: positions in the pool of what has been won. */
  getReward: Record<number, number[]>;
  /** Cells of the present floor by row and column; 1 = dug. */
  clickInfo: number[][];
}

interface HuntFloor {
  /** By slot: the position in the floor's pool. */
  selectRewards: Record<number, number>;
  /** By slot: the block where its reward lies, or `HIDDEN` until a cell is dug there. */
  maxRewardPos: number[];
}

export const [ROWS, COLUMNS, BLOCKS] = [7, 6, 9];
export const HIDDEN = -1;

/** A block is four cells; the lowest row of the board belongs to none. */
export const blockAt = (row: number, column: number): number | undefined =>
  row < ROWS - 1 ? 3 * Math.floor(row / 2) + Math.floor(column / 2) : undefined;

/** How many of its cells have been dug. */
export const dugIn = ({ clickInfo }: HuntRecord, block: number): number =>
  clickInfo.flatMap((cells, i) => cells.filter((dug, j) => dug === 1 && blockAt(i, j) === block)).length;

/** `opt` of a request. */
export const HuntOption = { choose: 1, dig: 2, nextFloor: 4 } as const;

export const hasBegun = ({ clickInfo }: HuntRecord): boolean => clickInfo.flat().includes(1);

/** What lies on a floor is fixed by the first dig there. */
export const canChoose = (record: HuntRecord, floor: number): boolean =>
  floor > record.floor || (floor === record.floor && !hasBegun(record));

export const isComplete = ({ getReward, floor }: HuntRecord, { greatRewardNum }: HuntFloorRow): boolean =>
  (getReward[floor]?.length ?? 0) >= greatRewardNum;

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericTreasureHuntRewardRef?: readonly HuntFloorRow[];
    activityGenericTreasureHuntPoolRef?: readonly HuntPoolRow[];
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** Great rewards of this floor have been chosen. */
    ActivityTreasureHuntSelectRewardRefresh: [floor: number];
  }
}
