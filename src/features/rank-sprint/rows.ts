import type { ItemPair } from '#state/public-def/items';
import type { RewardBand } from '#ui/common/ranks/rank-reward-item';

type Rewards = readonly ItemPair[];

/** What the players compete in: the use of one item. */
export interface SprintGroupRow {
  id: number;
  name: string;
  activityBg: string;
  /** What its ranking counts, a row of `rankingMaxRef`. */
  rank: number;
  /** The item that counts when it is used. */
  iterm1: number;
  /** Where it is used. */
  functionId: number;
}

/** Values of `task` other than those of ordinary tasks. */
export const SprintTask = { openRound: 0, ordinary: 1, welfare: 3 } as const;

/** Something to reach in a round, a gift for nothing, or what ends a round and opens the next one. */
export interface SprintTaskRow {
  id: number;
  /** The group. */
  type: number;
  task: number;
  condition: number;
  rewards: Rewards;
}

export interface SprintRankRow extends RewardBand {
  /** The group. */
  type: number;
  reward: Rewards;
  /** What it takes; "#{1}" stands for `condition`. */
  text: string;
  condition: number;
}

export interface SprintGiftRow {
  id: number;
  /** The group. */
  type: number;
  name: string;
  rewards: Rewards;
  /** -1 for any number. */
  buyMax: number;
  /** 1 when the limit is that of a day, 2 of the activity, 0 without one. */
  dayLimit: number;
  /** A row of the price table. */
  price: number;
}

/** What the server keeps of a player in a sprint. */
export interface SprintRecord {
  /** From 1. */
  round: number;
  /** What counts, over all rounds. */
  condition: number;
  /** Tasks whose rewards he has. */
  taskGets: number[];
  /** How often he has each gift. */
  giftTimes: Record<number, number>;
  /** Of the activity, for gifts that are limited to so many a day. */
  day?: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activitySprintGroupRef?: readonly SprintGroupRow[];
    activitySprintTaskRef?: readonly SprintTaskRow[];
    activitySprintRankAwardRef?: readonly SprintRankRow[];
    activitySprintShopRef?: readonly SprintGiftRow[];
  }
}

declare module '#features/activities/rows' {
  interface RankingLimitRow {
    /** What the ranking counts. */
    txt: string;
  }
}
