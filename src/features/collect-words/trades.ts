import type { ItemPair } from '#state/public-def/items';

/** The trades of a group, in their order. */
export interface WordsRow {
  group: number;
  shop: readonly number[];
  /** Row of the help table. */
  desc: number;
}

/** Characters that make a word, and what the word brings. */
export interface TradeRow {
  id: number;
  name: string;
  material: readonly ItemPair[];
  reward: readonly ItemPair[];
  /** In one run of the activity; 0 for any number. */
  limit: number;
}

export interface WordsRecord {
  /** How often each trade has been made. */
  rewardGets: Record<number, number>;
  /** Trades of which the player wants no red point. */
  noRemind: number[];
}

export const WordsOption = { trade: 1, remind: 2 } as const;

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericCollectRef?: readonly WordsRow[];
    activityGenericCollectShopRef?: readonly TradeRow[];
  }
}

export const isUsedUp = ({ id, limit }: TradeRow, { rewardGets }: WordsRecord): boolean =>
  limit > 0 && (rewardGets[id] ?? 0) >= limit;

/** `amountOf` says how much the player has of an item. */
export const canTrade = (row: TradeRow, record: WordsRecord, amountOf: (itemId: number) => number): boolean =>
  !isUsedUp(row, record) && row.material.every(([itemId, amount]) => amountOf(itemId) >= amount);

export const remindsOf = (
  rows: readonly TradeRow[],
  record: WordsRecord,
  amountOf: (itemId: number) => number,
): boolean => rows.some(row => !record.noRemind.includes(row.id) && canTrade(row, record, amountOf));
