/** Raises the statue. */
export const STATUE_STONE = 60_121;
