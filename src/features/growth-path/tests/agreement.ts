/*
 * Expects the player's gift counts and claimed stage rewards to equal those the server holds.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ growth }: Player): void => {
  const { kaifuGiftPack, chongchiRewards } = playerData;
  expect([{ ...kaifuGiftPack }, chongchiRewards]).toEqual([growth.gifts, growth.stages]);
};
