/*
 * Checks that client and server hold the same claimed ids in the same order.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ levelRewards }: Player): void => {
  expect(playerData.levelWelfareData.gets).toEqual(levelRewards);
};
