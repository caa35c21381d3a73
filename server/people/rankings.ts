import type { RankEntry } from '#messages/records/player-show';
import { DAY } from '#startup/game-calendar';
import { AreaStatus } from '#startup/web-server/enums';
import { contextOf } from '../context';
import type { World } from '../feature';
import { type Player, showOf } from '../players';
import { luckOf } from '../random';
import { type Resident, residentsOf } from './residents';

export interface Place {
  id: number;
  value: number;
}

/**
 * Players and residents of some areas, the best first; those with nothing are not on the list. It makes no whole
 * players: ask `players.find` for those whom you show.
 */
export function ranked(
  world: World,
  serverIds: readonly number[],
  ofPlayer: (player: Player) => number,
  ofResident: (resident: Resident) => number,
): Place[] {
  const players = world.players.list.filter(({ serverId }) => serverIds.includes(serverId));
  const residents = serverIds.flatMap(serverId => residentsOf(world, serverId));
  return [
    ...players.map(player => ({ id: player.id, value: ofPlayer(player) })),
    ...residents.map(resident => ({ id: resident.id, value: ofResident(resident) })),
  ]
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value);
}

/** The player's place, from 1; 0 if he has none. */
export const rankIn = (places: readonly Place[], player: Player): number =>
  places.findIndex(({ id }) => id === player.id) + 1;

/** Events across servers bring so many areas together. */
const TOGETHER = 8;

const groupOf = (serverId: number) => Math.floor((serverId - 1) / TOGETHER);

/** The areas that meet in events across servers, the player's own among them. */
export function areasAround({ areas }: World, player: { serverId: number }): number[] {
  return areas
    .filter(({ status }) => status !== AreaStatus.Wait)
    .map(({ serverId }) => serverId)
    .filter(serverId => groupOf(serverId) === groupOf(player.serverId));
}

/**
 * How often a resident has done something in so many seconds. Everybody likes other things: who is keenest on one does it
 * `perDay` times a day, half of them hardly ever.
 */
export const timesOf = (id: number, name: string, perDay: number, seconds: number): number =>
  Math.floor((perDay * luckOf(name, id).next() ** 3 * Math.max(0, seconds)) / DAY);

/** Places that can be asked for at once. */
const LONGEST = 100;

/**
 * A part of the list, and where the player stands. Positions count from 0, and both ends belong to the page. `shown` says
 * how the client wants the value.
 */
export function rankingPage(
  { players, areas }: World,
  places: readonly Place[],
  player: Player,
  { startPos, endPos }: { startPos: number; endPos: number },
  shown: (value: number) => RankEntry = value => ({ value }),
) {
  const entryOf = ({ id, value }: Place): RankEntry => {
    const other = players.find(id)!;
    return {
      ...showOf(other),
      fightScore: String(contextOf(other).totals().fightScore),
      serverName: areas.find(({ serverId }) => serverId === other.serverId)?.name,
      ...shown(value),
    };
  };
  const selfRank = rankIn(places, player);
  const own = places[selfRank - 1];
  return {
    list: places.slice(startPos, Math.min(endPos, startPos + LONGEST - 1) + 1).map(entryOf),
    selfInfo: own && entryOf(own),
    selfRank,
    totalLen: places.length,
  };
}
