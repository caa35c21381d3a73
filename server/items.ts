import type { ItemChange } from '#messages/records/item-change';
import { refuse } from './feature';
import type { Player } from './players';
import { tables } from './tables';

declare module './players' {
  interface Player {
    /** Amounts by item id. */
    items: Record<number, number>;
  }
}

export type Cost = readonly [itemId: number, amount: number];

export const itemRow = (itemId: number) => tables.itemRef.find(({ id }) => id === itemId);

export function held(player: Player, itemId: number): number {
  return player.items[itemId] ?? 0;
}

/** The change is what a reply tells the client. */
export function give(player: Player, itemId: number, amount: number): ItemChange {
  const newAmount = held(player, itemId) + amount;
  player.items[itemId] = newAmount;
  return { itemId, amount, newAmount };
}

/** One entry for each item. */
function summed(items: readonly Cost[]): Cost[] {
  const sums = new Map<number, number>();
  for (const [itemId, amount] of items) sums.set(itemId, (sums.get(itemId) ?? 0) + amount);
  return [...sums];
}

export function giveAll(player: Player, items: readonly Cost[]): ItemChange[] {
  return summed(items).map(([itemId, amount]) => give(player, itemId, amount));
}

/** Refuses the request, and takes nothing, when one of the items does not suffice. */
export function pay(player: Player, ...costs: readonly Cost[]): ItemChange[] {
  const sums = summed(costs);
  for (const [itemId, amount] of sums) {
    if (held(player, itemId) < amount) refuse(`not enough of item ${itemId}`);
  }
  return sums.map(([itemId, amount]) => give(player, itemId, -amount));
}
