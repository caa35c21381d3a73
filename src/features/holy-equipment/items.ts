/** What holy equipment is raised with. */
export const HOLY_STONE = 180_001;
export const GREAT_HOLY_STONE = 180_002;
export const REFINING_STONE = 180_003;

/** Chests that become a piece: with luck, and with rare attributes of the player's choice. */
export const HOLY_CHEST = 180_011;
export const BRIGHT_HOLY_CHEST = 180_012;
export const GREAT_HOLY_CHEST = 180_013;
export const HOLY_CHOICE = 180_021;
export const GREAT_HOLY_CHOICE = 180_022;
