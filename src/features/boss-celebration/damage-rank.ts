import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';

/** Places of the ranking that are shown. */
const PLACES = 10;

export interface RankedPlayer {
  showInfo: RankEntry;
  /** From 1; 0 for who is not ranked. */
  rank: number;
  totalDamage: number;
}

interface Players {
  players: readonly RankedPlayer[];
}

export interface DamageRanking {
  data: Players;
  prevData: Players;
  selfRank: RankedPlayer;
}

/** The total damage comes first in the text. */
const damageOf = ({ valueStr = '' }: RankEntry) => Number.parseInt(valueStr, 10) || 0;

export async function askRanking(actId: number): Promise<DamageRanking | undefined> {
  const reply = await gameApi.activityApi.onRedisRankGet(actId, 0, PLACES);
  if (!reply) return undefined;
  const { list = [], selfInfo = {}, selfRank = 0 } = reply;
  const players = list.map((entry, i) => ({ showInfo: entry, rank: i + 1, totalDamage: damageOf(entry) }));
  return {
    data: { players },
    prevData: { players },
    selfRank: { showInfo: selfInfo, rank: selfRank, totalDamage: damageOf(selfInfo) },
  };
}
