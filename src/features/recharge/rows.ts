import type { ContinuousExpense } from '#features/activities/rows';
import type { FunctionOpenId } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import type { Condition } from '#state/tables/task-conditions';

/** A privilege card. */
export interface CardRow {
  /** One of `PRIVILEGE_CARD_ID`. */
  id: number;
  name: string;
  picture: string;
  /** The card is there once this is open. */
  funcId: FunctionOpenId;
  /** The levels of one card share it. */
  type: number;
  lv: number;
  /** What it grants, of `PRIVILEGE_EFFECT`; some cards only bring rewards. */
  effect?: readonly number[];
  /** Days that it runs, the one of the purchase among them. */
  effectTime: number;
  /** Once a day; a first entry without anything stands for none. */
  dayRewards?: readonly (ItemPair | readonly [])[];
  /** Each day for whoever asks, whether he has the card or not. */
  freeRewards?: readonly ItemPair[];
  /** At once, with the purchase. */
  openRewards: readonly ItemPair[];
  /** The most days for which lucky bags pile up until the card is bought. */
  totalBag?: number;
  /** The price row. */
  price: number;
  /** Lines of up to five pieces, joined by "&"; `1001*5` is an item and its amount. */
  desc: readonly string[];
  /** What it is worth, in hundredths of its price. */
  rate?: number;
}

/** What an effect is worth: a count, a share in units of 100,000, or 1 where it only is there or not. */
export interface CardEffectRow {
  id: number;
  effectConfig: number;
}

/** A war order. Two of its tiers cost money. */
export interface WarOrderRow {
  id: number;
  /** Its title, and those of its tiers. */
  name1: string;
  name2: string;
  name3: string;
  /** Price rows of the tiers. */
  price: readonly [number, number];
  /** Levels that come with the tiers, and what they are worth in percent. */
  rechargeIcon: readonly [number, number, number, number];
  /** At once, with the first tier that costs money. */
  openRewards1: readonly ItemPair[];
  /** The item that counts its points: one that is won, or one that is used up. */
  experience: number;
  banner: readonly string[];
  /** Tasks for all, and those for buyers. */
  task?: readonly (readonly number[])[];
  levelMax: number;
  /** 1: the preview of its rewards opens by itself. */
  isPush?: number;
  /** 1: it stands in the list of the recharge gifts. */
  openType: number;
  /** 3 for one without boxes beyond the last level. */
  type: number;
}

/** A level of a war order. */
export interface WarOrderLevelRow {
  /** Of the war order. */
  id: number;
  /** Points that it takes. */
  effectConfig: number;
  rewards: readonly ItemPair[];
  buyRewards1: readonly ItemPair[];
  buyRewards2?: readonly ItemPair[];
}

/** A step of a fund; each is bought by itself. */
export interface FundRow {
  /** Of the fund. */
  id: number;
  /** From 1. */
  step: number;
  /** 1: the fund stands in the list of the recharge gifts. */
  type: number;
  price: readonly [number, number];
  name1: string;
  name2: string;
  name3: string;
  isPush?: number;
  /** All must hold. */
  effectConfig: readonly Condition[];
  /** Why it is closed. */
  effectConfigWriter: string;
  /** "0" or "1" and a picture, or "2", an item and its amount. */
  banner: readonly string[];
  bannerPos?: readonly [x: number, y: number];
  desc: readonly string[];
  /** What its rewards go by. */
  conditionName: string;
  openRewards1?: readonly ItemPair[];
}

export interface FundRewardRow {
  /** The fund and its step. */
  belongType: number;
  belongStep: number;
  /** Under which the record has what was taken. */
  rewardsId: number;
  effectConfig: Condition;
  effectNum: string;
  rewards: readonly ItemPair[];
  buyRewards1: readonly ItemPair[];
  buyRewards2?: readonly ItemPair[];
}

/** A way from the recharge gifts into another feature. */
export interface GiftEntranceRow {
  /** 1 for payments on consecutive days, 2 for the sign-in of the month; others have no red point. */
  id: number;
  function: FunctionOpenId;
  banner: string;
}

/** A day of a sign fund. Only the first reward counts. */
export interface SignFundDayRow {
  group: number;
  day: number;
  reward: readonly ItemPair[];
}

/** What a sign-in of the month brings on top to whoever has paid in that month. */
export interface LoginRechargeRow {
  /** The sign-in, as `LoginMonthRow` counts them. */
  group: number;
  reward: readonly ItemPair[];
}
export interface LoginMonthRow {
  /** The months in which it counts. Both ends belong to it. */
  group: ContinuousExpense['group'];
  /** Which sign-in of the month, from 1. */
  day: number;
  reward: readonly ItemPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    privilegeRef: readonly CardRow[];
    privilegeEffectRef: readonly CardEffectRow[];
    battleRef?: readonly WarOrderRow[];
    battleRewardsRef?: readonly WarOrderLevelRow[];
    fundRef?: readonly FundRow[];
    fundRewardsRef?: readonly FundRewardRow[];
    rechargeGiftRef: readonly GiftEntranceRow[];
    loginRechargeRef?: readonly LoginRechargeRow[];
    loginMonthRef?: readonly LoginMonthRow[];
    loginRechargeGiftRef?: readonly SignFundDayRow[];
  }
}
