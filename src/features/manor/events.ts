/** What the log of a manor tells. */
export const ManorRecordEvent = {
  /** The player has stolen elsewhere. It is no news for him. */
  EVENT1: 1,
  /** Somebody has stolen from him. */
  EVENT2: 2,
  /** Somebody has won back for him what was stolen. */
  EVENT3: 3,
  /** He was caught stealing. */
  EVENT4: 4,
  /** He has been after a thief himself; for nothing if `num` is 0. */
  EVENT5: 5,
} as const;
export type ManorRecordEvent = (typeof ManorRecordEvent)[keyof typeof ManorRecordEvent];

/** Of what he has done himself nobody need tell him. */
export const isOwnDeed = (event: ManorRecordEvent): boolean =>
  event === ManorRecordEvent.EVENT1 || event >= ManorRecordEvent.EVENT5;

export interface ManorLogEntry {
  event: ManorRecordEvent;
  /** The other one. */
  name?: string;
  /** Of produce. */
  num: number;
  /** Server seconds. */
  time: number;
  /** Of the fight, while it can be seen again. */
  dtMill?: number | undefined;
}
