import type { Node } from '#engine/node';
import { showRedPoint } from '#state/utils';

/** Entries carry their dot on the picture: beside it, it would stand in line with the name. */
const pictureOf = (entry: Node): Node => entry.child('picture') ?? entry;

export function showEntryDot(entry: Node | null, isShown: boolean): void {
  if (entry) showRedPoint(pictureOf(entry), isShown);
}

export const hasEntryDot = (entry: Node): boolean => pictureOf(entry).child('red_point')?.active ?? false;
