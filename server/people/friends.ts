import { Relation } from '#features/friends/relation';
import type { FriendEntry } from '#messages/records/friend';
import { ErrorCodes } from '#startup/error-utils';
import { RedPointType } from '#state/public-def/red-points';
import { contextOf } from '../context';
import type { World } from '../feature';
import { type Player, showOf } from '../players';
import { tables } from '../tables';
import { isBlocked } from './chat';
import { townsfolkOf } from './townsfolk';

declare module '../players' {
  interface Player {
    friends?: number[];
    /** Who wants to be his friend; the last one stands first. */
    suitors?: number[];
    coins?: {
      /** On which he sent the last ones. */
      day: number;
      /** Friends who got some on that day. */
      sent: number[];
      /** Friends whose coins he has not collected. */
      waiting: number[];
    };
  }
}

const { friendLimit } = tables.friendRef;

/** Applications that wait for an answer; older ones go. */
const MOST = 50;

export function relationOf(player: Player, other: Player): Relation {
  if (player.blocked?.includes(other.id)) return Relation.blocked;
  if (player.friends?.includes(other.id)) return Relation.friend;
  return other.suitors?.includes(player.id) ? Relation.applied : Relation.stranger;
}

/** One of the townsfolk has so many friends that he wants no more. */
const hasRoom = (world: World, player: Player): boolean =>
  (player.friends?.length ?? 0) < friendLimit && townsfolkOf(world, player).at(-1) !== player;

export function entryOf(world: World, player: Player, other: Player): FriendEntry {
  return {
    showInfo: { ...showOf(other), fightScore: String(contextOf(other).totals().fightScore) },
    relate: relationOf(player, other),
    offlineDt: world.isHere(other) ? 0 : Math.floor(other.leftTime / 1000),
  };
}

/** What waits for the player behind the entrance to his friends. */
export function tellCounts(player: Player): void {
  const typeToVal = {
    [RedPointType.friendAdd]: player.suitors?.length ?? 0,
    [RedPointType.friendSend]: player.coins?.waiting.length ?? 0,
  };
  contextOf(player).push('onRedPoint', { typeToVal });
}

const without = (ids: readonly number[] | undefined, gone: Player): number[] =>
  (ids ?? []).filter(id => id !== gone.id);

/** Why the player cannot apply to the other one, or accept him. */
export function faultOf(world: World, player: Player, other: Player): number | undefined {
  if (other === player || other.serverId !== player.serverId) return ErrorCodes.invalid_input;
  const relation = relationOf(player, other);
  if (relation === Relation.friend || relation === Relation.blocked) return ErrorCodes.invalid_input;
  if (!hasRoom(world, player)) return ErrorCodes.friends_full;
  if (!hasRoom(world, other)) return ErrorCodes.other_friends_full;
  if (relation === Relation.applied) return ErrorCodes.friend_applied;
  return isBlocked(other, player) ? ErrorCodes.blocked : undefined;
}

/** Two who have applied to each other are friends. */
export function befriend(player: Player, other: Player): void {
  if (!player.suitors?.includes(other.id)) {
    other.suitors = [player.id, ...without(other.suitors, player)].slice(0, MOST);
    tellCounts(other);
    return;
  }
  for (const [one, two] of [
    [player, other],
    [other, player],
  ] as const) {
    one.friends = [...without(one.friends, two), two.id];
    one.suitors = without(one.suitors, two);
    tellCounts(one);
  }
}

export function reject(player: Player, suitor: Player): void {
  player.suitors = without(player.suitors, suitor);
  tellCounts(player);
}

/** Also the coins that still wait go. */
export function part(player: Player, other: Player): void {
  for (const [one, two] of [
    [player, other],
    [other, player],
  ] as const) {
    one.friends = without(one.friends, two);
    if (one.coins) one.coins.waiting = without(one.coins.waiting, two);
    tellCounts(one);
  }
}
