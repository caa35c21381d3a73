import type { ItemChange } from '#messages/records/item-change';
import { playerData } from '#state/player-data';
import type { ViewObject } from '../views/view-object';

/** How many of an item the player has. */
export function owned(itemId: number): number {
  return playerData.bag?.getAmount(itemId) ?? 0;
}

/** For a window that asks whether to spend an item: it has its answer when fewer are left after a lost connection. */
export function closeOnceSpent(view: ViewObject, itemId: number): void {
  const before = owned(itemId);
  view.refresh = () => {
    if (owned(itemId) < before) view.close();
  };
}

/** What replies give and take; windows that list rewards only show them. */
export function store(...changes: (ItemChange[] | undefined)[]): void {
  for (const change of changes) playerData.bag?.resultData(change);
}
