import type { ConsumeInfo } from '#features/activities/sys-activity';
import type { ReplyOf } from '#messages/routes';
import type { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

/** What the player owns and has taken of the tiers of war orders and funds; flags that are added up. */
export const Tier = { free: 1, first: 2, second: 4 } as const;

/** The free tier is everybody's. */
export const ownedTiers = (bought = 0): number => Tier.free | (bought & (Tier.first | Tier.second));

export interface WarOrderRecord {
  /** Points. */
  exp: number;
  /** Tiers bought. */
  stage: number;
  /** Tiers taken, by level from 1. */
  rewardGets?: Record<number, number>;
  /** Tasks whose rewards have been taken. */
  taskGets?: number[];
  /** Boxes taken beyond the last level. */
  boxGetNum: number;
}

export interface SignFundRecord {
  /** 1 once it is bought. */
  buy: number;
  getDays: number[];
}

export type FundRecord = ReplyOf<'connector.shopHandler.fundGetInfo'>;
export type ContinuousPayRecord = ReplyOf<'connector.playerHandler.getRechargeInfo'>;
export type MonthSignRecord = ReplyOf<'connector.sevenSignHandler.monthSignInfo'>;

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.RECHARGE]: ConsumeInfo;
    [ACTIVITY_MODE_TYPE.ZHANLING]: WarOrderRecord;
    [ACTIVITY_MODE_TYPE.SIGN_FUND]: SignFundRecord;
  }
}
