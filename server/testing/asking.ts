import type { RouteName } from '#messages/routes';
import type { Body } from '#startup/game-api';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';
import type { Player } from '../players';
import { startTestClient } from './test-client';

/** A player who is logged in with these things, and a way to ask the server for something. */
export function startAsking(items: Record<number, number>) {
  const game = startTestClient();
  game.start();
  const player = game.server.players.list[0]!;
  Object.assign(player.items, items);
  for (const id of [Functions.SKILLS, Functions.PETS]) unlock(player, id);
  /** The error code of a refusal, or 0. */
  const ask = <R extends RouteName>(route: R, body: Body<R>): number => {
    const reply: { errorCode?: number } | undefined = game.answer(route, body);
    return reply ? (reply.errorCode ?? 0) : -1;
  };
  return { ...game, player, ask };
}

/** How many of these items the player has. */
export const held = ({ items }: Player, ...ids: number[]) => ids.map(id => items[id] ?? 0);
