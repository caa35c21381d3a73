import type { FightRecord } from '#messages/records/fight-record';
import type { PlayerShow } from '#messages/records/player-show';
import type { TournamentMatch } from '#messages/records/tournament';
import { contextOf } from '#server/context';
import type { World } from '#server/feature';
import { decided, fight, fighterOf } from '#server/fight-records';
import { showOf } from '#server/players';

/** Two players, or one who has nobody to fight: the other is 0 then. */
export interface Match {
  players: [number, number];
  /** Of the sessions that were fought: 0 when the first one has won, else 1. */
  results: number[];
  /** What the fights hang on, so that they can be seen again. */
  seeds: number[];
}

/** Rounds that halve those who are left. The last one is the present one. */
export type Bracket = Match[][];

const match = (first = 0, second = 0): Match => ({ players: [first, second], results: [], seeds: [] });

/** Places of eight, the best first: the two best can only meet at the end. */
const SEATS = [
  [0, 7],
  [3, 4],
  [1, 6],
  [2, 5],
] as const;

export const firstRound = (best: readonly number[]): Match[] =>
  SEATS.map(([a, b]) => match(best[a], best[b]));

/** Sessions that win a match out of so many. */
const neededOf = (sessions: number): number => Math.ceil(sessions / 2);

const winsOf = ({ results }: Match, side: number): number => results.filter(each => each === side).length;

/** 0 while there is none. */
export function winnerOf({ players: [first, second], results }: Match): number {
  if (!first || !second) return first || second;
  if (results.length === 0) return 0;
  // The last session is always one that its winner has needed.
  return results.at(-1) === 0 ? first : second;
}

export const loserOf = (each: Match): number =>
  winnerOf(each) ? (each.players.find(id => id !== winnerOf(each)) ?? 0) : 0;

export const nextRound = (round: readonly Match[]): Match[] =>
  Array.from({ length: Math.floor(round.length / 2) }, (_, i) =>
    match(winnerOf(round[2 * i]!), winnerOf(round[2 * i + 1]!)),
  );

/** Fights as many sessions as it takes. */
export function decide(each: Match, sessions: number, world: World): void {
  const sides = each.players.map(id => id && fighterAt(id, world));
  if (!sides[0] || !sides[1]) return;
  while (winsOf(each, 0) < neededOf(sessions) && winsOf(each, 1) < neededOf(sessions)) {
    const { winSide = 0, dtMill = 0 } = fight([sides[0]], [sides[1]], world.random);
    each.results.push(winSide);
    each.seeds.push(dtMill);
  }
}

const fighterAt = (id: number, { players }: World) => {
  const player = players.find(id);
  return player && fighterOf(id, contextOf(player));
};

/** All of its sessions, between both as they are now. */
export function recordsOf(each: Match, world: World): FightRecord[] {
  const sides = each.players.map(id => id && fighterAt(id, world));
  if (!sides[0] || !sides[1]) return [];
  return each.results.map((winSide, i) =>
    decided([sides[0] as object], [sides[1] as object], winSide, each.seeds[i]!),
  );
}

/** How a player is shown wherever the tournament names him. */
export function shown(id: number, { players, areas }: World): PlayerShow {
  const player = players.find(id)!;
  const serverName = areas.find(({ serverId }) => serverId === player.serverId)?.name;
  return { ...showOf(player), fightScore: String(contextOf(player).totals().fightScore), serverName };
}

export const matchFor = ({ players, results }: Match, world?: World): TournamentMatch => ({
  opponentlist: players,
  ...(world ? { sprooflist: players.filter(Boolean).map(id => shown(id, world)) } : {}),
  resultlist: results,
});

/** The match in which somebody fights in a round, counted from 1. */
export const matchOf = (bracket: Bracket, round: number, id: number): Match | undefined =>
  id ? bracket[round - 1]?.find(({ players }) => players.includes(id)) : undefined;

/** Rounds that are over: what comes out of the present one is told when all its sessions have been. */
export const toldOf = (bracket: Bracket, champion: number): Bracket =>
  champion ? bracket : bracket.slice(0, -1);

/** How far he has come: 0 the first round, then one more for each match that he has won. */
export const processOf = (bracket: Bracket, id: number): number =>
  bracket.filter(round => round.some(each => winnerOf(each) === id)).length;
