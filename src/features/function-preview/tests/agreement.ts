/*
 * Expects the client's text of claimed previews to match the server's list, order included.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ previews }: Player): void => {
  expect(playerData.systemForecast).toBe(previews.join(','));
};
