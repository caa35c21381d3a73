/** Sums of frame times miss round seconds by their last digit. */
export const TOLERANCE = 1e-9;

/** Whether so many seconds have passed. */
export const reached = (seconds: number, goal: number): boolean => seconds >= goal - TOLERANCE;
