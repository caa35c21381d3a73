import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

/** The lottery, once the client has asked for it. */
export default ({ arenaLottery }: Player): void => {
  const { treasureTimeId, treasureGreatId, treasureGets } = playerData;
  if (!arenaLottery || !treasureTimeId) return;
  expect([treasureGreatId, treasureGets.map(Number)]).toEqual([arenaLottery.select, arenaLottery.gets]);
};
