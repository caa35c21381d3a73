import type { ItemPair } from '#state/public-def/items';

/** What a player gets who has been there on so many days. */
export interface SigninRow {
  group: number;
  day: number;
  reward1: readonly ItemPair[];
}

export interface SigninRecord {
  /** On which the player has been there. */
  days: number;
  /** Days whose rewards he has taken. */
  rewards: number[];
  /** Of the activity, on which he was there last. */
  lastDay: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericLoginRef?: readonly SigninRow[];
  }
}

export const canTake = (record: SigninRecord | undefined, day: number): boolean =>
  !!record && day > 0 && day <= record.days && !record.rewards.includes(day);

export const hasDayLeft = (record: SigninRecord): boolean =>
  Array.from({ length: record.days }, (_, i) => i + 1).some(day => canTake(record, day));
