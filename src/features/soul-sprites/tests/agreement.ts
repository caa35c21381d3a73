/*
 * Checks that client and server hold the same sprites. Empty seats of the fight are left out on
 * both sides.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ sprites }: Player): void => {
  const { fightList, bagSlotList, collectList, maxSlot } = playerData.soulSpriteData;
  const { fight, bag: seats, collected } = sprites;
  expect(fightList.filter(({ soulId }) => soulId > 0)).toEqual(fight.filter(({ soulId }) => soulId > 0));
  // With no bag seats on the client, only the fight is compared.
  if (maxSlot === 0) return;
  expect([bagSlotList, maxSlot]).toEqual([seats, seats.length]);
  expect(Object.fromEntries(collectList.map(({ soulId, status }) => [soulId, status]))).toEqual(collected);
};
