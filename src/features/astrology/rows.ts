import type { MilestoneRow, PrizeRow } from '#features/prize-draws/rows';
import type { ItemPair } from '#state/public-def/items';

export interface StarRow {
  group: number;
  areaDay: number;
  /** The item that a draw takes. */
  cost: number;
  /** Rows of the shop's table. */
  gift: readonly number[];
  /** Help texts: the rules, and the odds. */
  help: number;
  helpId: number;
}

export interface StarRankRow {
  group: number;
  section: readonly [first: number, last: number];
  /** Draws that it takes at least. */
  least: number;
  reward: readonly ItemPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericStarRef?: readonly StarRow[];
    activityGenericStarRewardRef?: readonly (PrizeRow & { areaDay: number })[];
    activityGenericStarRechargeRef?: readonly (MilestoneRow & { areaDay: number })[];
    activityGenericStarRankRef?: readonly StarRankRow[];
  }
}
