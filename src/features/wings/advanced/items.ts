/** Raises the stars of advanced wings, and the skill that they share. */
export const PHOENIX_FEATHER = 195_001;
export const WIND_SCROLL = 195_002;
