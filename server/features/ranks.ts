/*
 * Answers requests for a ranking by building the list anew from the players of the asker's area.
 * Each becomes an entry whose value depends on the type of list; those without a value drop out,
 * and the rest are sorted from the highest down and cut to the page asked for.
 */
import type { RankEntry } from '#messages/records/player-show';
import { ToplistType } from '#state/public-def/ranks';
import { familyOf } from '../careers';
import { type Context, type Feature, serve } from '../feature';
import { type Player, showOf } from '../players';

const { fightScore, stage, role_1, role_3 } = ToplistType;

/** What a list goes by; 0 for who is not on it. */
function rankedBy({ info }: Player, type: number, score: number): number {
  if (type === fightScore) return score;
  if (type === stage) return info.stageId ?? 0;
  // Relies on the career lists being numbered in a row: `role_1` gives family 1, and a type two
  // higher gives 3.
  if (type >= role_1 && type <= role_3) return familyOf(info.roleType) === type - role_1 + 1 ? score : 0;
  return 0;
}

function entryOf(player: Player, type: number, { areas, totals }: Context): RankEntry {
  const score = totals(player).fightScore;
  return {
    ...showOf(player),
    fightScore: String(score),
    serverName: areas.find(({ serverId }) => serverId === player.serverId)?.name,
    value: rankedBy(player, type, score),
  };
}

/** The players of an area against each other. */
export default {
  services: [
    serve('area.areaHandler.getToplist', (player, { type, startPos, endPos }, context) => {
      const ranked = context.players
        .ofArea(player.serverId)
        .map(other => entryOf(other, type, context))
        .filter(({ value = 0 }) => value > 0)
        .sort((a, b) => b.value! - a.value!);
      // Is -1 for a player who is not on the list; he then gets rank 0 and no `selfInfo`.
      const own = ranked.findIndex(({ id }) => id === player.id);
      // `endPos` is included, so 0 to 9 gives ten entries.
      return {
        list: ranked.slice(startPos, endPos + 1),
        selfInfo: ranked[own],
        selfRank: own + 1,
        totalLen: ranked.length,
      };
    }),
  ],
} satisfies Feature;
