/** What somebody gets for what he has done, for cities by their level. */
export const FEAT = {
  /** For the guild. */
  city: 50,
  player: 20,
  merit: 6,
  defence: 5,
  /** A mine that is dug out. */
  mine: 60,
} as const;
