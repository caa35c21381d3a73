// Materials that other features give as well. Those that only one feature knows stand in its `items.ts`.

/** Materials of halos: for levels, for refining, for the stars of advanced halos, and for the skill that those share. */
export const HALO_STONE = 186_001;
export const HALO_CHARM = 186_002;
export const HALO_DUST = 186_003;
export const HALO_SCROLL = 186_004;

/** What holy equipment is raised with. */
export const HOLY_STONE = 180_001;

/** Chests that become a piece: with luck, and with rare attributes of the player's choice. */
export const HOLY_CHEST = 180_011;
export const BRIGHT_HOLY_CHEST = 180_012;

/** Holds any piece of the two lowest qualities. */
export const WING_BOX = 190_010;

/** Strengthens the slots of relics. */
export const RELIC_DUST = 28_100;

/** Characters to collect, of which words are made. */
export const characters = { 花: 112_011, 好: 112_012, 圆: 112_013, 月: 112_014 } as const;
