import type { ItemPair } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';

/** How often the wheel can be turned in a day. */
export interface OnlineDrawRow {
  extractionCost: number;
  /** After those, each for a video. */
  extractionCostAd: number;
  /** Seconds from one turn to the next. */
  extractionCd: number;
}

/** A place on the wheel. */
export interface OnlinePrizeRow {
  rewards: ItemPair;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    drawRef?: OnlineDrawRow;
    onlineRewardsRef?: readonly OnlinePrizeRow[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysOnlineRewards: SysOnlineRewards;
  }
}

/** The wheel that players turn while they are online. */
export class SysOnlineRewards {
  readonly drawRef: OnlineDrawRow | undefined;
  readonly onlineRewardsRef: readonly OnlinePrizeRow[];

  constructor({ drawRef, onlineRewardsRef = [] }: Configuration) {
    this.drawRef = drawRef;
    this.onlineRewardsRef = onlineRewardsRef;
  }
}
