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
} as const;
export type ManorRecordEvent = (typeof ManorRecordEvent)[keyof typeof ManorRecordEvent];

export interface ManorLogEntry {
  event: ManorRecordEvent;
  /** The other one. */
  name?: string;
  /** Of produce. */
  num: number;
  /** Server seconds. */
  time: number;
}
