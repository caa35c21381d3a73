/** States of the days by their index, from 0; days to come are missing. */
export type Days = Record<number, number>;

export const DayState = { waiting: 1, taken: 2 } as const;

export const DAYS = 7;

/** One more day on which the player is there, until he has had seven. They need not follow each other. */
export function comeBack(days: Days): void {
  const next = Object.keys(days).length;
  if (next < DAYS) days[next] = DayState.waiting;
}
