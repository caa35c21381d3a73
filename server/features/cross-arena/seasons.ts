import { SEASON_BEGIN } from '#features/cross-arena/numbers';
import type { FightRecord } from '#messages/records/fight-record';
import type { ReplyOf } from '#messages/routes';
import type { World } from '#server/feature';
import { rows } from '#server/features/arena/ladder';
import type { Player } from '#server/players';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { DAY, weekNumber, weekStart } from '#startup/game-calendar';
import { _ShopType } from '#state/public-def/shops';

export type Settled = ReplyOf<'cross.crossArenaHandler.fightEnd'>;

export interface CrossArena {
  /** The season that all else is about, by its week; 0 before the first. */
  season: number;
  /** From 1. */
  grade: number;
  points: number;
  /** Grading fights, and those won. All are done for who kept his grade. */
  fights: number;
  wins: number;
  /** Whom he has challenged on that day. */
  challenged: { day: number; ids: number[] };
  /** On which he had the tickets of the day. */
  ticketDay: number;
  /** He is registered for this season. */
  joined: number;
  lastRank: number;
  lastScore: number;
  /** When his last fight against a robot ended, in server seconds. */
  lastFight: number;
  /** Against players, the last one first. */
  records: FightRecord[];
  /** What the last of them has come to, until he asks for it. */
  settled?: Settled;
}

declare module '#server/players' {
  interface Player {
    crossArena: CrossArena;
  }
}

/** A season goes from Monday to Saturday; on Sunday all rest. */
export const closeOf = (season: number): number => weekStart(season) + 6 * DAY;

interface Season {
  season: number;
  /** What players have taken from residents and robots, or lost to them. */
  gains: Record<number, number>;
}

const seasons = shared('cross arena', ({ now }): Season => ({ season: weekNumber(now), gains: {} }));

export function seasonState(world: World): Season {
  const state = seasons(world, everywhere);
  const season = weekNumber(world.now);
  if (state.season !== season) Object.assign(state, { season, gains: {} });
  return state;
}

export const isResting = ({ now }: World): boolean => now >= closeOf(weekNumber(now));

/** He has a place in a grade of that season. */
export const isRanked = ({ crossArena }: Player, season: number): boolean =>
  crossArena?.season === season && crossArena.fights >= rows.arenaData.orientationNum;

/** Goods that can be had again with each season. */
const PER_SEASON = 5;
const seasonal = tables.shopRef.filter(
  ({ type, quota }) => type === _ShopType.MEDALS && quota === PER_SEASON,
);

/** Who has registered keeps his grade; all others are graded anew. */
export function beginSeason({ crossArena, purchases }: Player, world: World): void {
  const { season } = seasonState(world);
  if (crossArena.season === season || isResting(world)) return;
  for (const { id } of seasonal) delete purchases?.limit[id];
  const isKept = crossArena.joined === season && crossArena.lastRank > 0;
  Object.assign(crossArena, {
    season,
    points: SEASON_BEGIN,
    wins: 0,
    fights: isKept ? rows.arenaData.orientationNum : 0,
    ...(isKept ? {} : { grade: 1 }),
  });
}
