import type { RankEntry } from '#messages/records/player-show';
import type { Player } from '../players';

/** A part of the list, and where the player stands. Positions count from 0, and both ends belong to the page. */
export function rankingPage(
  ranked: RankEntry[],
  player: Player,
  { startPos, endPos }: { startPos: number; endPos: number },
) {
  const own = ranked.findIndex(({ id }) => id === player.id);
  return {
    list: ranked.slice(startPos, endPos + 1),
    selfInfo: ranked[own],
    selfRank: own + 1,
    totalLen: ranked.length,
  };
}
