import type { ItemChange } from '#messages/records/item-change';
import { playerData } from '#state/player-data';

/** How many of an item the player has. */
export function owned(itemId: number): number {
  return playerData.bag?.getAmount(itemId) ?? 0;
}

/** What replies give and take; windows that list rewards only show them. */
export function store(...changes: (ItemChange[] | undefined)[]): void {
  for (const change of changes) playerData.bag?.resultData(change);
}
