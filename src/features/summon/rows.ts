import type { ItemPair } from '#state/public-def/items';
import type { Condition } from '#state/tables/task-conditions';

/** For one draw, and for ten. */
type Prices = [one: ItemPair, ten: ItemPair];

/** A pool from which skills or pets are summoned. */
export interface PoolRow {
  type: number;
  /** The screen that lists it: 1 that of summons, 2 that of the collection. */
  openType: number;
  /** The function that opens the pool. */
  gamePlayType: number;
  itemCost: Prices;
  moneyCost: Prices;
  /** Draws a day that tickets may pay. */
  itemMax: number;
  /** The same for money; 0 for none. */
  moneyMax: number;
  /** Free draws a day: single ones, and tens. */
  free: [one: number, ten: number];
  /** Draws a day for a watched ad. */
  ad: number;
  /** What a draw costs in points, where they can be spent so. */
  scoreCost?: ItemPair;
  /** The function that opens draws for points. */
  scoreType?: number;
  /** Points that come with each draw. */
  baseReward?: ItemPair[];
  /** 1 shows what was drawn as cards. */
  isSpecial?: number;
  /** Slots for wishes. */
  wish?: number[];
  /** What can be wished for. */
  wishArea?: number[];
  /** Wishes that come true each day; 99999 for any number. */
  wishNum?: number;
  /** How often a skill of the wished quality is the wished one, in units of 100,000. */
  wishPer?: number;
  /** 1 calls the qualities as those of skills. */
  qualityType?: number;
  /** What the odds call the prizes. */
  showName: string;
  helpTip?: number;
  wishTip?: number;
  /** The function that advises what to wish for. */
  jump?: number;
  shopItem?: number[];
}

export interface WishRow {
  id: number;
  condition: Condition[];
  /** What the slot waits for. */
  desc: string;
}

/** Something that can be drawn. */
export interface PrizeRow {
  id: number;
  reward: ItemPair[];
  condition?: Condition[];
}

export type Tier = [quality: number, chance: number];

/** What a pool holds from so many draws on. */
export interface OddsRow {
  type: number;
  /** Draws. */
  area: number;
  show1: Tier[];
  /** The prizes of each tier. */
  show2?: number[][];
  /** Further tiers, and their prizes, by the place of the wish among those that can be chosen. */
  showWish1?: Tier[][];
  showWish2?: number[][][];
}

/** After so many draws without it, the best quality comes for certain. The server alone reads it. */
export interface GuaranteeRow {
  /** The pool. */
  id: number;
  draws: number;
}

/** A reward for all draws so far. */
export interface MilestoneRow {
  type: number;
  num: number;
  reward: ItemPair[];
  desc: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    callpropType: PoolRow[];
    callpropWish: WishRow[];
    callpropReward: PrizeRow[];
    callpropBase: OddsRow[];
    callpropPool: GuaranteeRow[];
    /** What a wish does, by the family of careers. */
    callpropWishDesc: { id: number; desc: string[] }[];
    callpropGreatReward: MilestoneRow[];
  }
}
