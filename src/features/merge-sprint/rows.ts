import type { ItemPair } from '#state/public-def/items';
import type { Condition } from '#state/tables/task-conditions';

type Rewards = readonly ItemPair[];

/** A task of one day. What it brings stands in the table of all tasks. */
export interface SprintTask {
  group: number;
  taskId: number;
  /** The day from which on it is there. */
  type: number;
  /** The target stands last. */
  eventConfig: Condition;
}

export interface SprintGift {
  group: number;
  id: number;
  name: string;
  /** The day from which on it can be had. */
  type: number;
  /** Its price row; 0 for nothing. */
  cost: number;
  rewards: Rewards;
}

/** For so many finished tasks of all days. */
export interface SprintMilestone {
  group: number;
  id: number;
  condit: number;
  rewards: Rewards;
}

/** What the server keeps of the player: 1 for each task, gift and milestone that he has taken, by their ids. */
export interface SprintRecord {
  /** Of the activity, for which tasks have been set. */
  day: number;
  taskReward: Record<number, number>;
  buyRecord: Record<number, number>;
  taskAll: Record<number, number>;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGeneric38TaskRef?: readonly SprintTask[];
    activityGeneric38GiftRef?: readonly SprintGift[];
    activityGeneric38AllTaskRef?: readonly SprintMilestone[];
  }
}
