import type { ItemChange } from '#messages/records/item-change';
import type { ItemPair, ItemType } from '#state/public-def/items';
import { contextOf } from './context';
import { refuse } from './feature';
import type { Player } from './players';
import { tables } from './tables';

declare module './players' {
  interface Player {
    /** Amounts by item id. */
    items: Record<number, number>;
    /** Unique pieces that he has ever got. */
    pieces?: number;
  }
}

export type Cost = ItemPair;

export const itemRow = (itemId: number) => tables.itemRef.find(({ id }) => id === itemId);

export function held(player: Player, itemId: number): number {
  return player.items[itemId] ?? 0;
}

/** For features that keep some of their items in the bag after all; all others call `give`. */
export function change(player: Player, itemId: number, amount: number): ItemChange {
  const newAmount = held(player, itemId) + amount;
  player.items[itemId] = newAmount;
  return { itemId, amount, newAmount };
}

/** The changes are what a reply tells the client. What is no mere number goes to the feature that keeps such things. */
export function give(player: Player, itemId: number, amount: number): ItemChange[] {
  const context = contextOf(player);
  const type = itemRow(itemId)?.type as ItemType | undefined;
  const keeper = type && context.features.find(({ keeps }) => keeps?.[type])?.keeps?.[type];
  return keeper ? keeper(player, itemId, amount, context) : [change(player, itemId, amount)];
}

/** Keys of pieces differ over all players, and are longer than 32 bits. */
const PIECES_A_PLAYER = 2 ** 24;

export function newPieceKey(player: Player): number {
  player.pieces = (player.pieces ?? 0) + 1;
  return player.id * PIECES_A_PLAYER + player.pieces;
}

/** How a reply tells of a unique piece that came. */
export const pieceCame = (itemId: number, piece: { id: number }): ItemChange => ({
  itemId,
  amount: 1,
  newAmount: 1,
  status: 1,
  context: JSON.stringify(piece),
  primaryKey: piece.id,
});

/** And of one that has gone. */
export const pieceGone = (itemId: number, primaryKey: number): ItemChange => ({
  itemId,
  amount: -1,
  newAmount: 0,
  status: 2,
  primaryKey,
});

/** One entry for each item. */
function summed(items: readonly Cost[]): Cost[] {
  const sums = new Map<number, number>();
  for (const [itemId, amount] of items) sums.set(itemId, (sums.get(itemId) ?? 0) + amount);
  return [...sums];
}

/** Changes that are told later than they were made, with what he has by then. */
export const asOfNow = (player: Player, changes: readonly ItemChange[]): ItemChange[] =>
  changes.map(change =>
    change.status ? change : { ...change, newAmount: held(player, change.itemId ?? 0) },
  );

export function giveAll(player: Player, items: readonly Cost[]): ItemChange[] {
  return summed(items).flatMap(([itemId, amount]) => give(player, itemId, amount));
}

/** Refuses the request, and takes nothing, when one of the items does not suffice. */
export function pay(player: Player, ...costs: readonly Cost[]): ItemChange[] {
  const sums = summed(costs);
  for (const [itemId, amount] of sums) {
    if (held(player, itemId) < amount) refuse(`not enough of item ${itemId}`);
  }
  const changes = sums.map(([itemId, amount]) => change(player, itemId, -amount));
  for (const [itemId, amount] of sums) tellSpent(player, itemId, amount);
  return changes;
}

/** Features hear of it by `spent`. */
export function tellSpent(player: Player, itemId: number, amount: number): void {
  const context = contextOf(player);
  for (const feature of context.features) feature.spent?.(player, itemId, amount, context);
}
