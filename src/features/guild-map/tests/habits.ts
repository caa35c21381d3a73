/*
 * Plays a test player's routine on the guild map: he opens it, sends a troop towards the nearest
 * mine, and asks for missing strength if no troop sets out. The route comes from the server's own
 * table of places, searched from the city where his troop stands.
 */
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';
import { GvgObjectType } from '../kinds';

const places = new Map(tables.crossGVGArchitectureRef.map(row => [row.id, row]));
const SLOTS = [1, 2, 3, 4, 5, 6];

/** The shortest way to a mine. */
function wayToMine(from: number): number[] {
  const ways = [[from]];
  // The list grows while it is walked, so shorter ways come first and the first mine found ends a
  // shortest one.
  for (const way of ways) {
    const { near = [], type } = places.get(way.at(-1)!) ?? {};
    if (type === GvgObjectType.MINE) return way;
    ways.push(...near.filter(id => !ways.flat().includes(id)).map(id => [...way, id]));
  }
  return [];
}

/** He digs, which goes on while he is away, and takes back the troops that it has cost. */
const digsForTheGuild: Habit = hero => {
  if (!hero.isOpen(Functions.GUILD_MAP)) return;
  hero.ask('cross.crossGVGHandler.getGongxun', {});
  const troop = hero.ask('cross.crossGVGHandler.openView', {});
  if (!troop?.cityId) return;
  const route = wayToMine(troop.cityId);
  // A route of one place means that he stands at a mine already, an empty one that none can be
  // reached. `some` stops at the first slot that gets a truthy answer.
  const isOff =
    route.length > 1 && SLOTS.some(pos => hero.ask('cross.crossGVGHandler.toCity', { route, pos }));
  const missing = tables.crossGVGParameterRef.initialMilitaryStrength - (troop.military ?? 0);
  if (!isOff && missing > 0) hero.ask('cross.crossGVGHandler.militaryGet', { count: missing });
  hero.ask('cross.crossGVGHandler.closeView', {});
};

export default [digsForTheGuild];
