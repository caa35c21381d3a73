import type { RankEntry } from '#messages/records/player-show';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';

export interface RankedPlayer {
  showInfo: RankEntry;
  /** From 1; 0 for who is not ranked. */
  rank: number;
  /** His score. */
  totalDamage: number;
}

interface Players {
  players: RankedPlayer[];
}

/** What `CommonMiniRank` lists. */
export interface ExpeditionRanking {
  data: Players;
  prevData: Players;
  selfRank: RankedPlayer;
}

/** Kinds of rankings. */
export const Rank = { players: 2, guilds: 3 } as const;

/** Places that the view and its small ranking know of. */
const PLACES = 10;

/** The score comes first in the text. */
export const scoreOf = ({ valueStr = '' }: RankEntry): number => Number.parseInt(valueStr, 10) || 0;

function rankingOf(reply: ReplyOf<'cross.crossGuildTaoFaHandler.onRankGet'>): ExpeditionRanking {
  const { list = [], selfInfo = {}, selfRank = 0 } = reply;
  const players = list.map((showInfo, i) => ({ showInfo, rank: i + 1, totalDamage: scoreOf(showInfo) }));
  return {
    data: { players },
    prevData: { players },
    selfRank: { showInfo: selfInfo, rank: selfRank, totalDamage: scoreOf(selfInfo) },
  };
}

export async function askPlayers(): Promise<ExpeditionRanking | undefined> {
  const reply = await gameApi.guildApi.onRankGet(Rank.players, 0, PLACES);
  return reply ? rankingOf(reply) : undefined;
}
