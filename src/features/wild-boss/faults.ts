/** Why the server refuses what belongs to wild bosses. */
export const BossFault = {
  /** No such boss. */
  unknown: 513,
  /** Nobody else has room. */
  full: 709,
  /** It has fallen. */
  fallen: 710,
  /** The other one lies on the ground. */
  down: 712,
  /** The next challenge has to wait. */
  cooling: 713,
  /** Somebody fights the other one. */
  fighting: 714,
  /** The other one has just got up. */
  safe: 715,
  /** The player is still at a boss. */
  inside: 717,
} as const;
