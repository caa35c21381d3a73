import type { World } from '#server/feature';
import { type Guild, guildsOf, guildWith } from '#server/features/guild/guilds';
import { areasAround, type Place, ranked } from '#server/people/rankings';
import { findResident, type Resident } from '#server/people/residents';
import type { Player } from '#server/players';
import { luckOf } from '#server/random';
import { everywhere, shared } from '#server/shared';
import { tables } from '#server/tables';
import { dayNumber, timeOn } from '#startup/game-calendar';

export interface Snatch {
  type: number;
  serverName?: string;
  name?: string;
  gname?: string;
  score: number;
  time: number;
}

/** What a player has done in the expedition of a day. */
export interface Campaign {
  day: number;
  maxHurt: number;
  /** Other players whom he has fought. */
  fought: number[];
  /** The latest first. */
  records: Snatch[];
  /** See `meanwhile`. */
  looks?: Record<string, number>;
}

declare module '#server/players' {
  interface Player {
    expedition?: Campaign;
  }
}

const { ExpeditionHours, ExpeditionFightTime } = tables.guildParameterRef;

/** Score that has changed hands today, by who has gained or lost it. */
const taken = shared('score taken in the expedition', ({ now }) => ({
  day: dayNumber(now),
  by: {} as Record<number, number>,
}));

export function changesOf(world: World): Record<number, number> {
  const known = taken(world, everywhere);
  const day = dayNumber(world.now);
  if (known.day !== day) Object.assign(known, { day, by: {} });
  return known.by;
}

export const windowsOn = (day: number) =>
  ExpeditionHours.map(([start, end, startFight, endFight]) => ({
    startTime: timeOn(day, [start]),
    endTime: timeOn(day, [end]),
    startFightTime: timeOn(day, [startFight]),
    endFightTime: timeOn(day, [endFight]),
  }));

/** The part of today in which one of the times that begin and end so lies. */
export function isWithin({ now }: World, kind: 'boss' | 'players'): boolean {
  return windowsOn(dayNumber(now)).some(({ startTime, endTime, startFightTime, endFightTime }) =>
    kind === 'boss' ? startTime <= now && now < endTime : startFightTime <= now && now < endFightTime,
  );
}

export function campaignOf(player: Player, { now }: World): Campaign {
  const day = dayNumber(now);
  if (player.expedition?.day !== day) player.expedition = { day, maxHurt: 0, fought: [], records: [] };
  return player.expedition!;
}

/** Twice the score takes four times the damage: who is weaker stays in sight of the others. */
export const pointsFor = (hurt: number): number => Math.floor(Math.sqrt(hurt));

/** Who has hit the boss or won something from others takes part, and keeps a point at least. */
function withChanges(world: World, id: number, points: number): number {
  const won = changesOf(world)[id] ?? 0;
  return points > 0 || won > 0 ? Math.max(1, points + won) : 0;
}

export const scoreOf = (player: Player, world: World): number =>
  withChanges(world, player.id, pointsFor(campaignOf(player, world).maxHurt));

/** Of residents with a guild, who take part in an expedition. */
const EAGER = 0.5;

/** Seconds in which somebody deals as much damage as his fight score. */
const USUAL_TIME = 80;

export function scoreOfResident(world: World, { id, serverId, fightScore }: Resident): number {
  const day = dayNumber(world.now);
  const luck = luckOf('expedition', id, day);
  const [{ startTime, endTime }] = windowsOn(day) as [ReturnType<typeof windowsOn>[number]];
  const comesAt = startTime + (luck.next() * (endTime - startTime)) / 2;
  if (luck.next() > EAGER || world.now < comesAt || !guildWith(world, { serverId }, id)) return 0;
  const hurt = (fightScore * ExpeditionFightTime * (0.6 + 0.8 * luck.next())) / USUAL_TIME;
  return withChanges(world, id, pointsFor(hurt));
}

/** Of anybody; 0 for who does not take part. */
export function scoreById(world: World, id: number): number {
  const resident = findResident(world, id);
  if (resident) return scoreOfResident(world, resident);
  const player = world.players.list.find(each => each.id === id);
  return player ? scoreOf(player, world) : 0;
}

/** Players of all areas that meet, the best first. */
export const playersRanked = (world: World, player: { serverId: number }): Place[] =>
  ranked(
    world,
    areasAround(world, player),
    each => scoreOf(each, world),
    resident => scoreOfResident(world, resident),
  );

export interface GuildPlace {
  guild: Guild;
  value: number;
}

/** Their guilds, by what the members have together. */
export function guildsRanked(world: World, player: { serverId: number }): GuildPlace[] {
  const scores = new Map(playersRanked(world, player).map(({ id, value }) => [id, value]));
  return areasAround(world, player)
    .flatMap(serverId => guildsOf(world, { serverId }))
    .map(guild => ({
      guild,
      value: guild.members.reduce((sum, { id }) => sum + (scores.get(id) ?? 0), 0),
    }))
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value);
}
