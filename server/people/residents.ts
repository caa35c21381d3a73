import { dayNumber } from '#startup/game-calendar';
import { contextOf } from '../context';
import type { World } from '../feature';
import { Random } from '../random';
import { everywhere, shared } from '../shared';

/**
 * Somebody who lives in an area. He is only a number: all about him follows from it and from the day. Code that needs
 * more than this asks `players.find` for the whole player.
 */
export interface Resident {
  id: number;
  serverId: number;
  /** Of careers, 1 to 3. */
  family: number;
  level: number;
  fightScore: number;
}

/** Players come to know the first ones of each area, who can come along wherever players of the second day go. */
export const REGULARS = 6;
/** So many live in each area. */
export const RESIDENTS = 120;
/** These have moved away; their places come after those of the others. */
export const GONE = 2;

/** Ids count by areas, and stay below those of players. */
const AN_AREA = 1000;

export const residentId = (serverId: number, place: number): number => serverId * AN_AREA + place;
export const placeOf = (id: number): number => id % AN_AREA;
export const areaOf = (id: number): number => Math.floor(id / AN_AREA);

// Strength

const LOWEST_LEVEL = 5;
export const HIGHEST_LEVEL = 150;

/** All that is kept of the population: how far somebody of strength 1 is. The strongest have 1.4, half of them a third. */
const best = shared('strength of the residents', ({ now }) => ({
  day: dayNumber(now),
  level: 40,
  fightScore: 1_000_000,
}));

/** Each morning they make up half of what the strongest player is ahead of them. */
export function growUp(world: World): void {
  const known = best(world, everywhere);
  const days = dayNumber(world.now) - known.day;
  if (days <= 0) return;
  known.day += days;
  const gain = 1 - 0.5 ** days;
  const players = world.players.list.map(player => ({
    level: player.info.level ?? 1,
    fightScore: contextOf(player).totals().fightScore,
  }));
  const strongest = players.reduce((a, b) => (b.fightScore > a.fightScore ? b : a), known);
  known.level += gain * Math.max(0, strongest.level - known.level);
  known.fightScore += gain * (strongest.fightScore - known.fightScore);
}

function residentAt(id: number, { level, fightScore }: { level: number; fightScore: number }): Resident {
  const born = new Random(id).next();
  const luck = placeOf(id) < REGULARS ? 0.4 + (placeOf(id) + born) / 10 : born;
  const strength = 0.01 + 1.4 * luck ** 2;
  return {
    id,
    serverId: areaOf(id),
    family: 1 + (placeOf(id) % 3),
    level: Math.floor(Math.min(HIGHEST_LEVEL, Math.max(LOWEST_LEVEL, level * strength ** 0.4))),
    fightScore: Math.floor(fightScore * strength),
  };
}

/** Also one who has moved away; nothing for numbers that belong to nobody. */
export function findResident(world: World, id: number): Resident | undefined {
  const isPlace = Number.isInteger(id) && placeOf(id) < RESIDENTS + GONE;
  if (!isPlace || !world.areas.some(({ serverId }) => serverId === areaOf(id))) return undefined;
  return residentAt(id, best(world, everywhere));
}

/** All who live in an area. They are calculated; nobody is made. */
export function residentsOf(world: World, serverId: number): Resident[] {
  const known = best(world, everywhere);
  return Array.from({ length: RESIDENTS }, (_, place) => residentAt(residentId(serverId, place), known));
}
