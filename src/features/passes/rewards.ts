import type { ItemPair } from '#features/recharge/rows';
import { sysData } from '#state/sys-data';
import { unionSameItem } from '#state/utils/rewards';

export interface Reward {
  itemId: number;
  amount: number;
}

export const rewardsOf = (pairs: readonly ItemPair[] = []): Reward[] =>
  pairs.map(([itemId, amount]) => ({ itemId, amount }));

const qualityOf = ({ itemId = 0 }: Partial<Reward>) => sysData.sysItem.getItemCfg(itemId)?.quality ?? 0;

/** One entry for each item, the most precious first. */
export const summedUp = <T extends Partial<Reward>>(rewards: readonly T[]): T[] =>
  unionSameItem(rewards.toSorted((a, b) => qualityOf(b) - qualityOf(a)));
