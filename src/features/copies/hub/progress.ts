import { clearedLevel } from '../copy-data';
import type { CopyRow } from '../rows';

/** How far the player has come in a mode without tickets, or how often he may still try it today. */
export function progressOf({ id }: CopyRow): string {
  return `第${clearedLevel(id)}层`;
}
