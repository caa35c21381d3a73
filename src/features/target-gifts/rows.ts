import type { GiftCounts } from '#features/activities/gift-rules';
import { dayNumber } from '#startup/game-calendar';
import type { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import type { FunctionOpenId } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import type { Condition } from '#state/tables/task-conditions';

/** Something to be reached, and what it brings. */
export interface TargetGiftTaskRow {
  id: number;
  /** The activity's. */
  group: number;
  name: string;
  condition: Condition;
  rewards: ItemPair[];
  /** Leads to where it is reached; without it that is the home screen. */
  jumpId?: FunctionOpenId;
}

export interface TargetGiftRecord {
  /** When the gift of the day was taken last, in server seconds; 0 for never. */
  dayreward: number;
  /** Targets whose rewards have been taken. */
  taskList: number[];
  /** Rows of the shop's table: the gift of the day, which costs nothing, and gifts that the activity sells. */
  giftList: number[];
  /** How often the player has bought each. */
  buyGifts: GiftCounts;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    targetGift: readonly TargetGiftTaskRow[];
  }
}

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.TARGET_GIFT]: TargetGiftRecord;
  }
}

/** What a claim names first. */
export const TargetReward = { day: 1, task: 2 } as const;

/** The operation that buys a gift for items. */
export const BUY = 1;

export const isDayGiftLeft = (taken: number, now: number): boolean =>
  taken <= 0 || dayNumber(taken) !== dayNumber(now);
