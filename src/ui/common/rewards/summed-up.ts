import { sysData } from '#state/sys-data';
import { type DisplayItem, unionSameItem } from '#state/utils';

const qualityOf = ({ itemId = 0 }: Partial<DisplayItem>) => sysData.sysItem.qualityOf(itemId);

/** One entry for each item, the most precious first. */
export const summedUp = <T extends Partial<DisplayItem>>(rewards: readonly T[]): T[] =>
  unionSameItem(rewards.toSorted((a, b) => qualityOf(b) - qualityOf(a)));
