/*
 * Ranks players and residents together, within one area or across the areas around. A list is
 * described by a pair of functions, one scoring a player and one a resident, which features offer
 * under `ranks`. Both services lead to `rankingOf`, which finds the pair for the type, has the
 * places worked out and cuts out the page. The cross-area service first lets a feature answer with
 * a handler of its own.
 */
import { familyOf } from '#server/careers';
import { contextOf } from '#server/context';
import { clearedOf } from '#server/copies';
import { type Context, type Feature, type RankedBy, serve } from '#server/feature';
import { areasAround, ranked, rankingPage } from '#server/people/rankings';
import { climbIn, stageOf } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { CopyType } from '#state/public-def/copies';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { localKind, ToplistType } from '#state/public-def/ranks';

const scoreOf = (player: Player): number => contextOf(player).totals().fightScore;

/**
 * Whoever is of another family scores 0 in this list, whether player or resident.
 */
const byCareer = (family: number): RankedBy => ({
  ofPlayer: player => (familyOf(player.info.roleType) === family ? scoreOf(player) : 0),
  ofResident: resident => (resident.family === family ? resident.fightScore : 0),
});

function byCopy(copy: CopyType, functionId: FunctionOpenId): RankedBy {
  // Prepared once for the list and then applied to the level of each resident.
  const climb = climbIn(copy, functionId);
  // A player's value is what he has really cleared, while a resident's is derived from his level
  // alone.
  return { ofPlayer: player => clearedOf(player, copy), ofResident: ({ level }) => climb(level) };
}

function rankingOf(
  player: Player,
  serverIds: readonly number[],
  type: number,
  page: { startPos: number; endPos: number },
  context: Context,
) {
  // A list that no feature brings stays empty.
  const [by] = context.features.flatMap(({ ranks }) => ranks?.[type as ToplistType] ?? []);
  // If several features bring the same type, the first one wins. Without any, the page is still
  // built, from no places.
  const places = by ? ranked(context, serverIds, by.ofPlayer, by.ofResident) : [];
  return rankingPage(context, places, player, page);
}

/** Players against each other: those of an area, and of all areas around. */
export default {
  ranks: {
    [ToplistType.fightScore]: { ofPlayer: scoreOf, ofResident: ({ fightScore }) => fightScore },
    [ToplistType.stage]: { ofPlayer: ({ info }) => info.stageId ?? 0, ofResident: stageOf },
    [ToplistType.role_1]: byCareer(1),
    [ToplistType.role_2]: byCareer(2),
    [ToplistType.role_3]: byCareer(3),
    [ToplistType.tower]: byCopy(CopyType.CopyTypeTower, Functions.TOWER),
    [ToplistType.copyTeam]: byCopy(CopyType.CopyTypeTeam, Functions.TEAM_COPY),
    [ToplistType.copyTrial]: byCopy(CopyType.CopyTypeTrial, Functions.TRIAL),
    [ToplistType.copySingle]: byCopy(CopyType.CopyTypeSingle, Functions.NIGHT_COPY),
  },
  services: [
    serve('area.areaHandler.getToplist', (player, body, context) =>
      rankingOf(player, [player.serverId], body.type, body, context),
    ),
    serve('cross.crossRankHandler.RankGetList', (player, body, context) => {
      // A handler in `crossRanks` takes over the whole answer; the general way is used only where
      // no feature has one for this type.
      const [own] = context.features.flatMap(({ crossRanks }) => crossRanks?.[body.rankType] ?? []);
      return own
        ? own(player, body, context)
        : rankingOf(player, areasAround(context, player), localKind(body.rankType), body, context);
    }),
  ],
} satisfies Feature;
