/*
 * Checks that the states of the sign-in days are the same on the client and the server.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ firstDays }: Player): void => {
  expect(playerData.sevenSign).toEqual(firstDays?.days);
};
