/** What strengthens wing pieces. */
export const WING_DUST = 190_001;

/** The player chooses the piece. */
export const WING_CHOICE = 190_011;
export const GREAT_WING_CHOICE = 190_012;
export const ETERNAL_WING_CHOICE = 190_013;
export const SUPREME_WING_CHOICE = 190_014;

/** He chooses between a piece of each suit and what strengthens pieces. */
export const WING_FAVOUR = 190_031;

/** He chooses its position and its sub-attributes. */
export const CUSTOM_WING = 190_021;
export const GREAT_CUSTOM_WING = 190_022;
