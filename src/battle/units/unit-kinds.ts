export const CampType = {
  /** The player's side, on the left. */
  A: 1,
  B: 2,
  /** None yet. */
  C: 3,
} as const;
export type CampType = (typeof CampType)[keyof typeof CampType];

export const StatusType = {
  idle: 1,
  run: 2,
  /** Playing a skill. */
  attack: 3,
  /** Frozen or stunned. */
  ice: 4,
  /** In the air. */
  hover: 5,
  dead: 6,
  /** Of props. */
  hit: 7,
} as const;
export type StatusType = (typeof StatusType)[keyof typeof StatusType];

/** Clips that all models have; those of skills stand in the skill's row. */
export const AnimationName = {
  Idle: 'idle',
  Run: 'run',
  Await: 'await',
  Awaitexp_1: 'await1',
  Awaitexp_2: 'await2',
  Start: 'start',
  Attack: 'attack',
  Hit: 'hit',
  FlyUp: 'flyUp',
  FlyDown: 'flyDown',
  Die: 'die',
} as const;
export type AnimationName = (typeof AnimationName)[keyof typeof AnimationName];

/** Events of a unit's node. */
export const ActionEvent = { onAnimationFinished: 'onAnimationFinished' } as const;

declare module '#engine/node' {
  interface NodeEvents {
    /** A clip has ended by itself. */
    onAnimationFinished: [];
  }
}

/** Kinds of units, by the model: whoever is none of these is 0. */
export const UnitKind = { sword: 1, magic: 2, gun: 3, boss: 4 } as const;
