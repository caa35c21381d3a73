/*
 * Checks that the client's halo record deeply equals that of the given player.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ halo }: Player): void => {
  expect(playerData.haloData.sHaloData).toEqual(halo);
};
