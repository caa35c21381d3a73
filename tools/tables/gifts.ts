import type { Configuration } from '#state/tables/configuration';

type Gifts = readonly (readonly [itemId: number, ...amounts: unknown[]])[];

/** All that the stages of the main line give. */
export const stageGifts = ({ lordLevelRef }: Configuration) =>
  lordLevelRef.flatMap(({ award, awardOf }) => [...award, ...Object.values(awardOf).flat()]);

/** The ids of gifts, and of what can come out of the chests among them. */
export function contentsOf(gifts: Gifts, { itemRef }: Configuration): Set<number> {
  const won = new Set(gifts.map(([id]) => id));
  for (const { id, effect = [], effectExtra = [] } of itemRef)
    if (won.has(id)) for (const piece of [...effect, ...effectExtra.map(([each]) => each!)]) won.add(piece);
  return won;
}
