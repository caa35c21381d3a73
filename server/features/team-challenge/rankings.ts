/*
 * Keeps the fastest teams of the challenge and turns them into entries for a list that players can
 * page through. Storing a finished run and reading the list both go through rankingFor, which
 * fills a missing list with pairs of townsfolk first. The stored lists are changed in place and
 * stay sorted by seconds, so a team's index gives its place.
 */
import type { ChapterRow } from '#features/team-challenge/rows';
import type { FighterRecord } from '#messages/records/fight-record';
import type { RankEntry } from '#messages/records/player-show';
import type { Context } from '#server/feature';
import { fighterOf, powerOf } from '#server/fight-records';
import type { Team } from '#server/people/teams';
import { townsfolkOf } from '#server/people/townsfolk';
import { type Player, showOf } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { AttrType } from '#state/public-def/attributes';
import type { Run } from './rounds';
import { bossOf, cross, rows, type Side, sideOf } from './sides';

/**
 * `ids` and `damages` run parallel: a damage belongs to the member at the same index.
 */
interface RankedTeam {
  ids: number[];
  seconds: number;
  damages: number[];
}

/** By stage and difficulty. */
const rankings = shared('ranking of the team challenge', () => ({
  lists: {} as Record<string, RankedTeam[]>,
}));

/** Places that are kept. */
const LONGEST = 100;

/** All health of the bosses, by what each fighter is worth. */
function damagesOf(fighters: readonly FighterRecord[], chapters: readonly ChapterRow[]): number[] {
  const health = chapters.reduce((sum, row) => sum + (bossOf(row).attrs?.[AttrType.fin_hp] ?? 0), 0);
  // A missing or zero score counts as 1, so the sum below is not zero when somebody has fought.
  const worths = fighters.map(({ fightScore }) => Number(fightScore) || 1);
  const all = worths.reduce((sum, worth) => sum + worth, 0);
  // With 1000 health and scores of 300 and 100 the shares are 750 and 250.
  return worths.map(worth => Math.floor((health * worth) / all));
}

/**
 * Hands out the stored array itself, since enrol has to change it in place.
 */
function rankingFor(side: Side, player: Player, difficulty: number, context: Context): RankedTeam[] {
  const { lists } = rankings(context, side === cross ? everywhere : player);
  const key = `${side.stage} ${difficulty}`;
  lists[key] ??= townTeams(side, player, difficulty, context);
  return lists[key];
}

/** Neighbours who have passed the difficulty before anybody else. */
function townTeams(side: Side, player: Player, difficulty: number, context: Context): RankedTeam[] {
  const chapters = rows.getChapters(side.stage, difficulty);
  const last = chapters.at(-1);
  if (!last) return [];
  const needed = powerOf(bossOf(last));
  const folk = townsfolkOf(context, player).map(({ id }) => fighterOf(id, context)!);
  // Folk a, b and c give the pairs a-b and b-c; fewer than two give none.
  const pairs = folk.slice(1).map((fighter, i) => [folk[i]!, fighter]);
  // A pair as strong as the last boss has worth 1 and takes 300 seconds, one twice as strong 210.
  // Weaker pairs drop out.
  return pairs
    .map(pair => ({ pair, worth: pair.reduce((sum, fighter) => sum + powerOf(fighter), 0) / needed }))
    .filter(({ worth }) => worth >= 1)
    .map(({ pair, worth }) => ({
      ids: pair.map(({ id }) => id!),
      seconds: Math.round(120 + 180 / worth),
      damages: damagesOf(pair, chapters),
    }))
    .sort((a, b) => a.seconds - b.seconds);
}

/** Each team stands there once, with its best time. */
export function enrol(context: Context, team: Team, { difficulty, fighters, since }: Run): void {
  const side = sideOf(team.type)!;
  const leader = context.players.find(team.leader)!;
  const list = rankingFor(side, leader, difficulty, context);
  const ids = fighters.map(({ id }) => id!);
  const seconds = context.now - since;
  // Sorted copies are compared, so the order of members does not matter and `ids` still matches
  // `damages`.
  const known = list.findIndex(other => [...other.ids].sort().join() === [...ids].sort().join());
  if (known >= 0 && list[known]!.seconds <= seconds) return;
  if (known >= 0) list.splice(known, 1);
  list.push({ ids, seconds, damages: damagesOf(fighters, rows.getChapters(side.stage, difficulty)) });
  list.sort((a, b) => a.seconds - b.seconds);
  // Cutting after the sort drops the slowest team.
  list.splice(LONGEST);
}

/** Two entries for each team, also for who was alone. Friends can be invited from the list. */
export function ranking(
  side: Side,
  player: Player,
  from: number,
  to: number,
  difficulty: number,
  context: Context,
) {
  // Places count from 1 and `to` is included: 1 to 5 becomes slice(0, 5).
  const teams = rankingFor(side, player, difficulty, context).slice(Math.max(0, from - 1), Math.max(0, to));
  const list = teams.flatMap(({ ids, seconds, damages }, place): RankEntry[] =>
    [0, 1].map(i => {
      // For who was alone both 0 and 1 give index 0.
      const member = i % ids.length;
      const isFriend = Number(!!player.friends?.includes(ids[member]!));
      return {
        ...showOf(context.players.find(ids[member]!)!),
        fightScore: String(context.totals(context.players.find(ids[member]!)!).fightScore),
        value: Math.max(1, from) + place,
        valueStr: [seconds, damages[member], isFriend].join(),
      };
    }),
  );
  return { list };
}
