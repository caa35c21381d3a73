/*
 * Demands that the client's statue message deeply equals the server player's statue.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ statue }: Player): void => {
  expect(playerData.statueData.statueMsg).toEqual(statue);
};
