import type { PlayerShow } from '#messages/records/player-show';
import type { TournamentMatch } from '#messages/records/tournament';
import { CROSS_SESSIONS, LOCAL_SESSIONS } from './stages';

/** One side of a match. */
export interface Side {
  id: number;
  info: PlayerShow | undefined;
  winCount: number;
  isWin: boolean;
  hasOpponent: boolean;
}

/** Who has nobody to fight has won. */
export function parseOpponent(
  { opponentlist = [], sprooflist = [], resultlist = [] }: TournamentMatch,
  isBestOfFive = false,
): { infoA: Side | undefined; infoB: Side | undefined } {
  const [idA = 0, idB = 0] = opponentlist;
  const needed = Math.ceil((isBestOfFive ? CROSS_SESSIONS : LOCAL_SESSIONS) / 2);
  const side = (id: number, other: number, place: number, info: PlayerShow | undefined): Side | undefined => {
    if (id <= 0) return undefined;
    const winCount = resultlist.filter(result => result === place).length;
    return { id, info, winCount, isWin: winCount >= needed || other <= 0, hasOpponent: other > 0 };
  };
  return {
    infoA: side(idA, idB, 0, sprooflist[0]),
    infoB: side(idB, idA, 1, sprooflist[idA > 0 ? 1 : 0]),
  };
}

/** The victories of both after each of so many sessions. */
export function runningWins(results: readonly number[], sessions: number): [left: number[], right: number[]] {
  const after = (side: number) =>
    Array.from({ length: sessions }, (_, i) => results.slice(0, i + 1).filter(each => each === side).length);
  return [after(0), after(1)];
}

/** Of the player by whom a match is asked for: the first one who is there. */
export const askedId = ({ opponentlist: [first, second] = [] }: TournamentMatch): number =>
  first || second || 0;
