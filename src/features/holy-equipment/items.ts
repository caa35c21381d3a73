/**
 * Numeric ids of stones, chests and choice items for other code to import.
 */
export const GREAT_HOLY_STONE = 180_002;
export const REFINING_STONE = 180_003;

export const GREAT_HOLY_CHEST = 180_013;
export const HOLY_CHOICE = 180_021;
export const GREAT_HOLY_CHOICE = 180_022;
