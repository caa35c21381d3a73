/*
 * Expects the client's guild id to match the server's, none being 0.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ guildId = 0 }: Player): void => {
  expect(playerData.guild.isguild.guildId).toBe(guildId);
};
