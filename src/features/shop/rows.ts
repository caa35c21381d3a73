import type { RechargeRow } from '#startup/payment/ports';
import type { ItemPair } from '#state/public-def/items';
import type { Condition } from '#state/tables/task-conditions';
import type { ItemPriceRow, ShopRow } from '#ui/common/shop/shop-row';

/** A price in money. What has the same price shares the row. */
export interface PriceRow extends RechargeRow {
  id: number;
  /** What the bill says. */
  name: string;
}

/** A word over the corner of goods. */
export interface SubscriptRow {
  subscriptId: number;
  itemId?: number;
  text: string;
  text1?: string;
}

/** Draws of skills and of pets ("companions"). */
export interface ExtractConfig {
  extractSkillItem: number;
  extractCompanionItem: number;
  /** Tickets for 15 draws and for 35. */
  extractSkillCost15: number;
  extractSkillCost35: number;
  extractCompanionCost15: number;
  extractCompanionCost35: number;
  /** Draws for a watched ad, each day. */
  extractSkillVideo: number;
  extractCompanionVideo: number;
  /** Qualities that are celebrated with a view of their own. */
  extractSkillShow: number[];
  extractCompanionShow: number[];
  /** Qualities before which the cards hold their breath. */
  extractSkillPause: number[];
  extractCompanionPause: number[];
}

/** What a draw of a level can bring. */
export interface ProbabilityRow {
  /** 1 for skills, 2 for pets. */
  type: number;
  level: number;
  /** Draws that lead to the next level. */
  extractLevelupTimes: number;
  /** By quality, from 1 up. */
  weight: number[];
}

/** An offer that runs for some time. */
export interface GiftRow {
  id: number;
  name: string;
  /** One of `GiftType`. */
  type: number;
  /** The first names the price row. */
  price: number[];
  /** By day for a first charge; the others bring the first list at once. */
  rewards: ItemPair[][];
  /** Seconds from its start. */
  effectTime: number;
  /** The first says what it is worth. */
  valueText: string[];
  /** The first has the texts of its view, see `first-charge/show-row.ts`. */
  show: string[][];
  /** Of those that players get by themselves: once all hold, the offer begins. */
  open?: Condition[];
}

/** Gifts that the player composes: for each slot he takes one of a group of rewards. */
export interface SelectGiftRow {
  /** Of the goods. */
  id: number;
  /** By slot. */
  selectReward: number[];
}
export interface SelectGiftRewardRow {
  id: number;
  reward: ItemPair[];
}

/** Gifts of which each opens the next. */
export interface OrderGiftRow {
  id: number;
  group: number;
  /** 1 for those that cost money. */
  type: number;
  price?: number[];
  rewards: ItemPair[];
  /** All must hold, once the gift before it has been taken. */
  open?: Condition[];
  /** What opens it. */
  taskText?: string;
}
export interface OrderGiftGroupRow {
  id: number;
  name: string;
  /** Its entrance on the home screen, from 1. */
  type: number;
  /** It begins once all of them hold, and lasts for some hours. */
  open: Condition[];
  hours: number;
}

/** Of the gifts that raise a skill of the player's choice. */
export interface SkillGiftRow {
  id: number;
  /** The activity's group. */
  modelId: number;
  /** The skill's item. */
  skillId: number;
  /** Of the activity, from 1; it can be bought from then on. */
  day: number;
  star: number;
  rechargeId: number;
  rewards: ItemPair[];
  /** By career. */
  desc: string[];
}

export interface ShopConstants {
  /** For each of the three days of a first charge. */
  firstRechargeCondition1: Condition[][];
  firstRechargeCondition1Desc: string[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    shopRef: ShopRow[];
    recharge: PriceRow[];
    ItemPriceRef: ItemPriceRow[];
    giftSubscriptRef: SubscriptRow[];
    shopConRef: ShopConstants;
    /** Functions that lead to a shop. */
    shopDataRef: { id: number; functionId: number }[];
    extractRef: ExtractConfig;
    extractProbabilityRef: ProbabilityRow[];
    giftRef: GiftRow[];
    selectGiftRef: SelectGiftRow[];
    selectGiftRewardRef: SelectGiftRewardRow[];
    orderGift: OrderGiftRow[];
    orderGiftGroup: OrderGiftGroupRow[];
    skillGift: SkillGiftRow[];
  }
}
