import type { ItemPair } from '#features/recharge/rows';
import { unionSameItem } from '#state/rewards';
import { sysData } from '#state/sys-data';

export interface Reward {
  itemId: number;
  amount: number;
}

export const rewardsOf = (pairs: readonly ItemPair[] = []): Reward[] =>
  pairs.map(([itemId, amount]) => ({ itemId, amount }));

const qualityOf = ({ itemId }: Reward) => sysData.sysItem.getItemCfg(itemId)?.quality ?? 0;

/** One entry for each item, the most precious first. */
export const summedUp = (rewards: readonly Reward[]): Reward[] =>
  unionSameItem(rewards.toSorted((a, b) => qualityOf(b) - qualityOf(a)));
