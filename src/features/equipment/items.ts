/** Holds one gem of level 1. */
export const GEM_BAG = 3010;
