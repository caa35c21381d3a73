import { biteOf, isInHours, PullValue } from '#features/fishing/rules';
import type { World } from '#server/feature';
import { findTeam, memberOf, playersOf, type Team } from '#server/people/teams';
import { isTownsman } from '#server/people/townsfolk';
import { timer } from '#server/timers';
import { CrossFishPlay, cast, parameters, pull } from './pond';

// Townsfolk fish along, as long as there is a player to do it for.

/** Seconds that somebody takes before he casts again, and to pull. */
const REST = 4;
const REACTION = 2;

const act = timer('a townsman at the pond', (world, { teamId, id }: { teamId: number; id: number }) => {
  const team = findTeam(world, { serverId: 0 }, teamId);
  if (!team || !memberOf(team, id) || !isLively(world, team)) return;
  const angler = world.players.find(id)!;
  const { fishing } = angler;
  fishing.nextAt = 0;
  if (fishing.cast?.teamId === teamId)
    pull(world, angler, team, fishing.cast.fishId ? PullValue.Good : PullValue.Missed);
  else {
    fishing.cast = null;
    if (fishing.endTime <= world.now) fishing.waiting = 1;
    cast(world, angler, team);
  }
  fishAlong(world, team);
});

const isLively = (world: World, team: Team): boolean =>
  team.type === CrossFishPlay &&
  !!team.isInPond &&
  isInHours(parameters, world.now) &&
  playersOf(world, team).some(player => !isTownsman(player) && world.isHere(player));

/** Whoever of them is idle does something soon. */
export function fishAlong(world: World, team: Team): void {
  if (!isLively(world, team)) return;
  for (const { id, fishing } of playersOf(world, team).filter(isTownsman)) {
    if (fishing.nextAt > world.now - REST) continue;
    const { cast: line } = fishing;
    const bite = line?.teamId === team.id ? biteOf(line, parameters) : undefined;
    const at = bite ? (line!.fishId ? bite.start + REACTION : bite.end) : world.now + REST;
    fishing.nextAt = Math.max(at, world.now + 1);
    world.after(fishing.nextAt - world.now, act, { teamId: team.id, id });
  }
}

/** Nobody has to be ready: a townsman who leads goes to the pond with whoever has come. */
export function leadToPond(world: World, team: Team): boolean {
  if (team.type !== CrossFishPlay) return false;
  if (isInHours(parameters, world.now)) goToPond(world, team);
  return true;
}

/** Its members hear of it with the first line. */
export function goToPond(world: World, team: Team): void {
  team.isInPond = true;
  fishAlong(world, team);
}
