/** Sums of frame times miss round seconds by their last digit. */
export const TOLERANCE = 1e-9;

/** Whether so many seconds have passed. */
export const reached = (seconds: number, goal: number): boolean => seconds >= goal - TOLERANCE;

/** What is left of a time after so many seconds; no remainder that only rounding has left. */
export const countDown = (left: number, seconds: number): number =>
  reached(seconds, left) ? 0 : left - seconds;
