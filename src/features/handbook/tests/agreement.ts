/*
 * Expects the client's handbook levels to equal those of the server's player.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ handbook }: Player): void => {
  expect(Object.fromEntries(playerData.codex.levels)).toEqual(handbook);
};
