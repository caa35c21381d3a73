import type { GiftCounts } from '#features/activities/gift-rules';
import type { ItemPair } from '#state/public-def/items';

/** Its place on the board, counted from the middle. */
type Place = readonly [x: number, y: number, scaleX: number, scaleY: number];

export interface PrizeRow {
  id: number;
  group: number;
  /** 1 for a small one; the largest stands out. */
  showType: number;
  node: Place;
  /** Of several, the player chooses one before he draws. */
  reward: readonly ItemPair[];
  /** Of 1000 draws so many bring it. Players read it in the help texts, which come from the same numbers. */
  weight: number;
  /** It comes with so many draws at the latest. */
  times?: number;
}

/** For so many draws in all. */
export interface MilestoneRow {
  id: number;
  group: number;
  times: number;
  reward: readonly ItemPair[];
}

/** What the server keeps of the player in such a draw. */
export interface PrizeDrawRecord {
  /** Names the rows of tables that change with the age of the server. */
  areaDay: number;
  totalNum: number;
  /** Since the sure prize came last. */
  times: number;
  /** Milestones that have been claimed. */
  getRewards: number[];
  /** Positions of the rewards that he wants, by prize. */
  selectRewards: Record<number, number>;
  giftpack: GiftCounts;
}

/** Before the first draw. */
export const noDraws = (): PrizeDrawRecord => ({
  areaDay: 0,
  totalNum: 0,
  times: 0,
  getRewards: [],
  selectRewards: {},
  giftpack: {},
});

/** `opt` of a request. */
export const DrawOption = { draw: 1, choose: 3, buy: 4 } as const;

/** `operType` when a reward is taken; all others are gifts. */
export const MILESTONE = 1;
