import type { GiftCounts } from '#features/activities/gift-rules';
import type { ItemPair } from '#state/public-def/items';

/** A stage on the way, with what passing it brings. */
export interface MilestoneRow {
  group: number;
  index: number;
  /** The stage stands second. */
  condition: readonly [condition: number, stageId: number];
  reward: readonly ItemPair[];
  desc: string;
}

export interface PrizeRow {
  id: number;
  reward: readonly ItemPair[];
  /** 1 for a grand prize. */
  showTyoe: number;
}

/** The wheel of a round. */
export interface RoundRow {
  /** The cycle. */
  group: number;
  /** From 1. */
  round: number;
  /** Prizes by their places on the wheel. */
  reward: readonly number[];
  /** The preview lists it from this round on. */
  showCondit: number;
  /** Its stage rewards count from this stage on. */
  levelFirst: number;
  /** So many stages earn one. */
  level: number;
}

export interface WheelState {
  /** The wheel that is played, from 1; once all are empty, the number of wheels plus 1. */
  round: number;
  cycle: number;
  /** Stage rewards that have been taken. */
  count: number;
  /** Places of the present wheel that have been won. */
  rewards: readonly number[];
}

export interface ThousandRecord {
  rewardrecord: number[];
  lotteryData: WheelState;
  /** The shop counts them; only the client finds them here. */
  buyrecord?: GiftCounts;
  /** When each gift was bought last, in server seconds. */
  buyTimeRecord?: GiftCounts;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    thousandLottery?: readonly MilestoneRow[];
    thousandLotteryRewardRef?: readonly PrizeRow[];
    thousandLotteryTableRef?: readonly RoundRow[];
  }
}

/** Of the goods that the shop sells here. */
export const THOUSAND_GIFTS = 15;

export const ThousandOption = { takeStageReward: 1, play: 2 } as const;
export type ThousandOption = (typeof ThousandOption)[keyof typeof ThousandOption];

/** What a stage reward brings, and a play of the wheel costs. */
export const TICKET = [112_015, 1] as const;
