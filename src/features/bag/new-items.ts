import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';

/** What the player knows of an item that he has. */
export const Mark = { known: 1, fresh: 2 } as const;

/** Currencies and materials come all the time, and the skills tell of their fragments themselves. */
const unmarked: ReadonlySet<number> = new Set([ItemType.ItemTypeNormal, ItemType.ItemTypeSkillPiece]);

export function needRedBagItem({ show, type }: ItemRow): boolean {
  return show === 1 && !unmarked.has(type);
}

/** Notes an item that has come. */
export function markNew(marks: Record<number, number>, itemId: number): void {
  const row = sysData.isFilled ? sysData.sysItem.getItemCfg(itemId) : undefined;
  if (!row || !needRedBagItem(row)) return;
  marks[itemId] = Mark.fresh;
  tellNewItems(marks);
}

/** What is gone is no news any more. */
export function dropNew(marks: Record<number, number>, itemId: number): void {
  if (marks[itemId] !== Mark.fresh) return;
  delete marks[itemId];
  tellNewItems(marks);
}

export function hasNewItems(marks: Record<number, number>): boolean {
  return Object.values(marks).includes(Mark.fresh);
}

export function tellNewItems(marks: Record<number, number>): void {
  const notice = { id: Functions.BAG, red: hasNewItems(marks) };
  overallEventTarget.emit('RED_HOMEVIEW_OTHER', notice);
}
