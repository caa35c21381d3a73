import type { ItemPair } from '#state/public-def/items';

/** Rows hold for the runs of the activity that have this number. */
interface RunKey {
  group: number;
  timeId: number;
}

export interface WellRow extends RunKey {
  /** The player chooses one of them. */
  greatReward: readonly ItemPair[];
  /** The odds. */
  helpId: number;
}

export interface WishLevelRow extends RunKey {
  /** 1 to 3. */
  id: number;
  /** Of a draw. */
  cost: ItemPair;
  /** The tiers that it draws from. */
  pool: readonly number[];
  /** Of a draw to bring the great reward as well, in units of 100,000. */
  chance: number;
}

export interface WellPrizeRow extends RunKey {
  /** Its tier, 1 to 3. */
  id: number;
  /** Its place in the tier, from 0. */
  index: number;
  item: ItemPair;
  /** In the well at the beginning. */
  copies: number;
}

export interface WishStepRow extends RunKey {
  id: number;
  /** Items that have to be spent for it. */
  condition: number;
  reward: readonly ItemPair[];
  /** 1: it is celebrated like a great reward. */
  showGreatReward?: number;
}

export interface WellRecord {
  timeId: number;
  /** The great reward: its place in the list from 1, or 0 before the choice. */
  select: number;
  /** Items spent. */
  consume: number;
  /** Draws by level. */
  lvTimes: Record<number, number>;
  /** Copies drawn, by tier and place. */
  poolGet: Record<number, number[]>;
  /** Steps whose rewards have been claimed. */
  consumeGet: number[];
}

/** `opt` of a request. */
export const WishOption = { draw: 1, choose: 2 } as const;

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericWishRef?: readonly WellRow[];
    activityGenericWishLevelRef?: readonly WishLevelRow[];
    activityGenericWishPoolRef?: readonly WellPrizeRow[];
    activityGenericWishRewardRef?: readonly WishStepRow[];
  }
}
