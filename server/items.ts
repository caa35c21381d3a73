import type { ItemChange } from '#messages/records/item-change';
import { refuse } from './feature';
import type { Player } from './players';

declare module './players' {
  interface Player {
    /** Amounts by item id. */
    items: Record<number, number>;
  }
}

export type Cost = readonly [itemId: number, amount: number];

export function held(player: Player, itemId: number): number {
  return player.items[itemId] ?? 0;
}

/** The change is what a reply tells the client. */
export function give(player: Player, itemId: number, amount: number): ItemChange {
  const newAmount = held(player, itemId) + amount;
  player.items[itemId] = newAmount;
  return { itemId, amount, newAmount };
}

export function giveAll(player: Player, items: readonly Cost[]): ItemChange[] {
  return items.map(([itemId, amount]) => give(player, itemId, amount));
}

/** Refuses the request, and takes nothing, when one of the items does not suffice. */
export function pay(player: Player, ...costs: readonly Cost[]): ItemChange[] {
  for (const [itemId, amount] of costs) {
    if (held(player, itemId) < amount) refuse(`not enough of item ${itemId}`);
  }
  return costs.map(([itemId, amount]) => give(player, itemId, -amount));
}
