/** So many gems of a kind make one of the next level. */
export const GEMS_FOR_ONE = 3;
