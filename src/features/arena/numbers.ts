/** Points with which everybody begins the week. */
export const ARENA_BEGIN = 1000;

/** From this day of a server on its players meet those of the servers around. */
export const CROSS_SERVER_DAY = 8;
