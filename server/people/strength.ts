import { contextOf } from '../context';
import type { World } from '../feature';
import { fighterOf, powerOf } from '../fight-records';
import { findResident } from './residents';

/** The fight score of a player or of a resident, by his id; nobody is made for it. */
export function strengthOf(world: World, id: number): number {
  const resident = findResident(world, id);
  if (resident) return resident.fightScore;
  const player = world.players.find(id);
  return player ? contextOf(player).totals().fightScore : 0;
}

/** What somebody is worth in a fight, with all that he brings along; 0 for nobody. Residents have to be made for it. */
export function fightingStrengthOf(world: World, id: number): number {
  const player = world.players.find(id);
  return player ? powerOf(fighterOf(id, contextOf(player))!) : 0;
}

/** The same for opponents. Between residents their scores are enough; whoever meets a player is made. */
export function strengthsOf(world: World, ids: readonly number[]): number[] {
  const isWatched = ids.some(id => !findResident(world, id));
  return ids.map(id => (isWatched ? fightingStrengthOf(world, id) : strengthOf(world, id)));
}
