import { ItemIdStatic } from '#state/public-def/items';

/** They keep the level of a part when strengthening fails; the lowest first. */
const PROTECTIONS: readonly [number, ...number[]] = [
  ItemIdStatic.ItemIdEquipProtect,
  ItemIdStatic.ItemIdEquipProtectEx,
  ItemIdStatic.ItemIdEquipProtect3,
  ItemIdStatic.ItemIdEquipProtect4,
];

/** So many make one of the next. */
export const PROTECTIONS_FOR_ONE = 3;

/** The one to use at a level, 0 below the first. `leastOf` tells from which level on each is. */
export function protectionAt(level: number, leastOf: (itemId: number) => number): number {
  if (level < leastOf(PROTECTIONS[0])) return 0;
  return PROTECTIONS.findLast(itemId => leastOf(itemId) <= level) ?? 0;
}

/** What it is made of; nothing for the lowest. */
export const protectionBelow = (itemId: number): number | undefined =>
  PROTECTIONS[PROTECTIONS.indexOf(itemId) - 1];
