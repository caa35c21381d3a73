import type { MinigameTaskRow } from '#features/minigames/tasks';
import type { ItemPair } from '#state/public-def/items';

/** A square of the ring with its building. */
export interface SquareRow {
  id: number;
  group: number;
  name: string;
  /** Pictures of the building, from the lowest to the highest. */
  icons: readonly string[];
  /** For each level; a building without one is level 0. */
  reward: readonly ItemPair[];
}

export interface ProgressRow {
  id: number;
  group: number;
  /** Rolls that it takes. */
  condit: number;
  reward: readonly ItemPair[];
  /** 1 for one that is shown large. */
  greatReward: number;
}

export interface SkylineCost {
  /** Turns for which the lucky piece stays. */
  cityAdvantrueGiftNum: number;
  /** In units of 100,000, after each roll. */
  luckyChance: number;
  /** For who meets it. */
  luckyReward: ItemPair;
}

export interface SkylineRecord {
  /** Of the run, from 1. */
  day: number;
  pos: number;
  /** Level of the building on each square. */
  map: number[];
  luckyPos: number;
  /** Turns for which the lucky piece has been there; 0 while there is none. */
  luckyLive: number;
  todayForwardTime: number;
  allForwardTime: number;
  /** Of all buildings together. */
  buildLv: number;
  /** Times claimed, by row. */
  numReward: Record<number, number>;
  /** 1 once claimed, by task. */
  taskReward: Record<number, number>;
  /** The last buildings that grew, the latest first. */
  log: [square: number, level: number][];
}

export const SQUARES = 24;
export const FACES = 6;

/** Before the first roll. */
export const newCity = (): SkylineRecord => ({
  day: 0,
  pos: 0,
  map: Array<number>(SQUARES).fill(0),
  luckyPos: 0,
  luckyLive: 0,
  todayForwardTime: 0,
  allForwardTime: 0,
  buildLv: 0,
  numReward: {},
  taskReward: {},
  log: [],
});

/** `opt` of a request. */
export const SkylineOption = { roll: 1, rollChosen: 2, claimProgress: 3, claimTask: 4 } as const;

/** What tasks count: rolls of today and of all days, the levels of all buildings, and that the player is there today. */
export const skylineProgress = ({
  todayForwardTime = 0,
  allForwardTime = 0,
  buildLv = 0,
}: Partial<SkylineRecord>): number[] => [todayForwardTime, allForwardTime, buildLv, 1];

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericSkylineMapRef?: readonly SquareRow[];
    activityGenericSkylineRewardRef?: readonly ProgressRow[];
    activityGenericSkylineTaskRef?: readonly MinigameTaskRow[];
    activityGenericSkylineCostRef?: SkylineCost;
  }
}
