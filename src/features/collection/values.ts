import type { AttrPair } from '#features/equipment/rows';
import type { Collection } from '#messages/records/collection';
import type { CollectionBookRow } from './rows';
import type { SysCollection } from './sys-collection';

/** Cards of a tier that have as many stars as it asks for; tiers count from 1. */
export function cardsOfTier(
  { condition }: CollectionBookRow,
  tier: number,
  starOf: (cardId: number) => number,
): number {
  return condition.filter(id => starOf(id) >= tier).length;
}

/** What unlocked cards give by their levels and stars, and the books by their tiers. */
export function cardAttributes(cards: readonly Collection[], sys: SysCollection): AttrPair[] {
  const stars = new Map(cards.map(({ id = 0, star = 0 }) => [id, star]));
  const ofCards = cards.flatMap(({ id = 0, level = 1, star = 1 }) => [
    ...(sys.levelRow(id, level)?.spEffectsBonus ?? []),
    ...(sys.starRow(id, star)?.baseEffect ?? []),
  ]);
  const reached = [...sys.collectionBookTypeMap.values()].flatMap(tiers =>
    tiers.filter((row, i) => cardsOfTier(row, i + 1, id => stars.get(id) ?? 0) === row.condition.length),
  );
  return [...ofCards, ...reached.flatMap(({ attr }) => attr)];
}

/** What the special effects of the cards have brought by now. */
export function effectAttributes(cards: readonly Collection[], sys: SysCollection): AttrPair[] {
  return cards.flatMap(({ id = 0, star = 1, effect = 0 }) => {
    const row = sys.starRow(id, star);
    const times = row?.condition ? effect : 1;
    return (row?.effect ?? []).map(([attribute, value]): AttrPair => [attribute, value * times]);
  });
}
