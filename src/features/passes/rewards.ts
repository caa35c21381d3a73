import type { ItemPair } from '#features/recharge/rows';

export interface Reward {
  itemId: number;
  amount: number;
}

export const rewardsOf = (pairs: readonly ItemPair[] = []): Reward[] =>
  pairs.map(([itemId, amount]) => ({ itemId, amount }));
