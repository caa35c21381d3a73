import type { MilestoneRow, PrizeRow } from '#features/prize-draws/rows';

export interface TreasureShopRow {
  group: number;
  /** Lucky bags: rows of the shop's table. */
  gift: readonly number[];
  /** The odds. */
  helpId: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    linglongTreasureRef?: readonly PrizeRow[];
    linglongTreasureReward?: readonly MilestoneRow[];
    linglongTreasureShop?: readonly TreasureShopRow[];
  }
}
