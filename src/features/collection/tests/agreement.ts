/*
 * Compares the client's cards with the server's: the same ids and effects, then the same level and
 * star for each.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ collection }: Player): void => {
  const { collectionMap } = playerData.collectionData;
  const effects = Object.entries(collection.cards).map(([id, card]) => [Number(id), card.effect]);
  // Both sides are sorted because their order may differ, and an effect missing on the client
  // counts as 0.
  expect([...collectionMap].map(([id, card]) => [id, card.effect ?? 0]).sort()).toEqual(effects.sort());
  for (const [id, { level, star }] of Object.entries(collection.cards))
    expect(collectionMap.get(Number(id))).toMatchObject({ level, star });
};
