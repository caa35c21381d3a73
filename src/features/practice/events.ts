/** What the logs of the practice room tell. */
export const PracticeEvent = {
  /** Somebody has driven out a halo of the player, or has tried to. */
  out: 1,
  held: 2,
  /** The player has done so himself, or has tried to. */
  won: 3,
  lost: 4,
  /** A guest practises in his room, and may have paid for it. */
  guest: 5,
  fee: 6,
  /** The player has collected what a halo has earned. */
  collected: 7,
} as const;
export type PracticeEvent = (typeof PracticeEvent)[keyof typeof PracticeEvent];

export const isFight = (event: number | undefined): boolean => (event ?? 0) <= PracticeEvent.lost;
