import { tables } from '#server/tables';
import type { ItemType } from '#state/public-def/items';
import type { KeenPlayer } from './keen-player';

/** What a keen player does again and again. */
export type Habit = (hero: KeenPlayer) => void;

export const rowsOf = (type: ItemType) => tables.itemRef.filter(each => each.type === type);

export const best = <T>(list: readonly T[], worth: (entry: T) => number): T[] =>
  [...list].sort((a, b) => worth(b) - worth(a));

/** Until it is refused, but never for ever. */
const MOST = 300;
export function repeat(act: () => unknown): void {
  for (let i = 0; i < MOST && act(); i++);
}
