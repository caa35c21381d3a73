import { ItemIdStatic } from '#state/public-def/items';

/** For calls, the plain one first. */
export const CALL_ITEMS = [ItemIdStatic.ItemSoulSpriteItem, 1_160_002, 1_160_003] as const;

/** Raises the level of sprites. */
export const SOUL_JADE = 1_160_004;

/** Turns a sprite into another. */
export const CHANGING_STONE = 1_160_005;

export const SPRITE_CHEST = 1_160_011;
export const GREAT_SPRITE_CHEST = 1_160_012;
