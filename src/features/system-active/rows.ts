import type { ItemPair } from '#state/public-def/items';

export type Rewards = readonly ItemPair[];

declare module '#features/activities/rows' {
  interface ActiveCfg {
    /** A picture. */
    banner: string;
    /** Items by which the window of the day wins players. */
    fishShow: readonly number[];
    rankRewardShow: Rewards;
    /** What the score is called. */
    rankName: string;
  }

  /** A gift of the shop that is offered on one day. */
  interface ActiveGiftRow {
    shopId: number;
  }

  /** A reward for the score of one day. */
  interface ActiveScoreRow {
    /** Of the activity, from 1. */
    day: number;
    score?: number;
    reward: Rewards;
    name?: string;
  }

  interface ActiveRankRow {
    /** That a place among them takes. */
    minScore: number;
    reward: Rewards;
  }

  /** What brings a score. */
  interface ActiveEventCfg {
    score: number;
    scoreDesc?: string;
    /** Of the rewards, in units of 100,000. */
    chance: number;
    probRewards: Rewards;
    probRewardDesc?: string;
  }
}

export interface SystemEventRecord {
  /** The first day first. */
  dayScore: number[];
  /** The tasks whose rewards the player has. */
  dayGets: number[];
  /** Of all days. */
  score: number;
}
