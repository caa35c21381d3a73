import type { Node } from '#engine/node';
import { showDot } from '#state/utils';

/** Entries carry their dot on the picture: beside it, it would stand in line with the name. */
const pictureOf = (entry: Node): Node => entry.child('picture') ?? entry;

/** `up` shows an arrow in its place. */
export function showEntryDot(entry: Node | null, dot: boolean | 'up'): void {
  if (entry) showDot(pictureOf(entry), dot);
}

export function hasEntryDot(entry: Node): boolean {
  const marker = pictureOf(entry).child('red_point');
  return !!marker?.active && !marker.child('up')?.active;
}
