/*
 * Compares the limits, totals, items and ad draws stored for a player with the client's shop data,
 * and fails where they differ.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ purchases }: Player): void => {
  const { limit, total, items, adDraws } = purchases;
  const known = playerData.shop.shopdata;
  expect({ ...known.buyLimit }).toEqual(limit);
  expect({ ...known.buyTotal }).toEqual(total);
  expect([{ ...known.itemBuys }, { ...known.adDraws }]).toEqual([items, adDraws]);
};
