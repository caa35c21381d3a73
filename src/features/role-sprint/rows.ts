import type { ItemPair } from '#state/public-def/items';
import type { Condition } from '#state/tables/task-conditions';

/** A gift for something reached. */
export interface SailTaskRow {
  id: number;
  name: string;
  reward: readonly ItemPair[];
  /** Only the first counts. */
  condition: readonly [Condition, ...Condition[]];
  /** So many players of the server get it; 0 for all. */
  max: number;
  /** The page that shows it. */
  type: number;
  /** The function that leads there. */
  jumpId: number;
}

/** What the server keeps of a player there. */
export interface SailRecord {
  /** Gifts that he has. */
  rewardrecord: number[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    rolesSprintTaskRef?: readonly SailTaskRow[];
  }
}
