import { CHALLENGE_RANKING } from '#features/team-challenge/numbers';
import type { RankEntry } from '#messages/records/player-show';
import { familyOf } from '#server/careers';
import { type Context, type Feature, serve } from '#server/feature';
import { crossRanking } from '#server/features/team-challenge/index';
import { rankingPage } from '#server/people/rankings';
import { isTownsman } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { tables } from '#server/tables';
import { CopyType } from '#state/public-def/copies';
import { localKind, ToplistType } from '#state/public-def/ranks';

const { fightScore, stage, role_1, role_3 } = ToplistType;

/** Lists that go by the levels that have been cleared of a copy. */
const copies: Record<number, CopyType> = {
  [ToplistType.tower]: CopyType.CopyTypeTower,
  [ToplistType.copyTeam]: CopyType.CopyTypeTeam,
  [ToplistType.copyTrial]: CopyType.CopyTypeTrial,
  [ToplistType.copySingle]: CopyType.CopyTypeSingle,
};

/** What a list goes by; 0 for who is not on it. */
function rankedBy(player: Player, type: number, score: number): number {
  const { info } = player;
  if (type === fightScore) return score;
  if (type === stage) return info.stageId ?? 0;
  if (type >= role_1 && type <= role_3) return familyOf(info.roleType) === type - role_1 + 1 ? score : 0;
  const copy = copies[type];
  if (!copy) return 0;
  return info.copyLevel?.[copy] ?? (isTownsman(player) ? levelsWithin(copy, info.level) : 0);
}

/** Townsfolk never fight in copies: they have come as far there as their level allows. */
const levelsWithin = (copy: CopyType, reached = 1): number =>
  tables.copyLevelRef.filter(({ copyId, level = 1 }) => copyId === copy && level <= reached).length;

function entryOf(player: Player, type: number, { areas, totals }: Context): RankEntry {
  const score = totals(player).fightScore;
  return {
    ...showOf(player),
    fightScore: String(score),
    serverName: areas.find(({ serverId }) => serverId === player.serverId)?.name,
    value: rankedBy(player, type, score),
  };
}

function rankingOf(
  player: Player,
  players: readonly Player[],
  type: number,
  page: { startPos: number; endPos: number },
  context: Context,
) {
  const ranked = players
    .map(other => entryOf(other, type, context))
    .filter(({ value = 0 }) => value > 0)
    .sort((a, b) => b.value! - a.value!);
  return rankingPage(ranked, player, page);
}

/** Players against each other: those of an area, and all of them. */
export default {
  services: [
    serve('area.areaHandler.getToplist', (player, body, context) =>
      rankingOf(player, context.players.ofArea(player.serverId), body.type, body, context),
    ),
    serve('cross.crossRankHandler.RankGetList', (player, body, context) =>
      body.rankType === CHALLENGE_RANKING
        ? crossRanking(player, body.startPos, body.endPos, body.rankGroup, context)
        : rankingOf(player, context.players.list, localKind(body.rankType), body, context),
    ),
  ],
} satisfies Feature;
