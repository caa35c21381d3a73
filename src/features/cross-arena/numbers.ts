/** Points with which everybody begins a season. */
export const SEASON_BEGIN = 1000;

/** Players of a grade, robots among them, if there are no more. */
export const GRADE_SIZE = 30;
/** Robots have the ids from 1 on, which no player has. */
export const ROBOTS = 10;
