import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

/** The lottery, once the client has asked for it. */
export default ({ arenaLottery }: Player): void => {
  const { treasureGreatId, treasureGets } = playerData;
  if (!arenaLottery || (treasureGreatId === 0 && treasureGets.length === 0)) return;
  expect([treasureGreatId, treasureGets.map(Number)]).toEqual([arenaLottery.select, arenaLottery.gets]);
};
