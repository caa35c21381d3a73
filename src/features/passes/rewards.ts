/*
 * Turns pairs of id and amount into objects; a missing list gives an empty one.
 */
import type { ItemPair } from '#state/public-def/items';

export interface Reward {
  itemId: number;
  amount: number;
}

export const rewardsOf = (pairs: readonly ItemPair[] = []): Reward[] =>
  pairs.map(([itemId, amount]) => ({ itemId, amount }));
