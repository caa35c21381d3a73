import { contextOf } from '../context';
import type { World } from '../feature';
import { findResident } from './residents';

/** The fight score of a player or of a resident, by his id; nobody is made for it. */
export function strengthOf(world: World, id: number): number {
  const resident = findResident(world, id);
  if (resident) return resident.fightScore;
  const player = world.players.find(id);
  return player ? contextOf(player).totals().fightScore : 0;
}
