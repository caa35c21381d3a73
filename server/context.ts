import type { Context } from './feature';
import type { Player } from './players';

const servers = new WeakMap<Player, (player: Player) => Context>();

/** What the server can do for a player, who need not be connected. */
export function contextOf(player: Player): Context {
  const contextFor = servers.get(player);
  if (!contextFor) throw new Error(`player ${player.id} belongs to no server`);
  return contextFor(player);
}

/** A server takes the player in. */
export function welcome(player: Player, contextFor: (player: Player) => Context): void {
  servers.set(player, contextFor);
}
