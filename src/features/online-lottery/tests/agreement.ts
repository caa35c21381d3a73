/*
 * Checks that client and server agree on the last spin's time, a missing one being 0.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ lottery }: Player): void => {
  expect(playerData.onlineData.rewardTime ?? 0).toBe(lottery?.rewardTime ?? 0);
};
