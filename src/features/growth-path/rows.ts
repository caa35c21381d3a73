import type { TaskRow } from '#features/tasks/sys-codex';
import type { ItemPair } from '#state/public-def/items';

/** What a task asks for and brings: what does not stand here stands in `taskRef`. */
export interface GrowthTaskRow extends Partial<Omit<TaskRow, 'taskid' | 'type'>> {
  taskId: number;
  /** The day of the server on which it is set. */
  type: number;
}

export interface GrowthGiftRow {
  id: number;
  name: string;
  /** The day of the server from which on it is there. */
  type: number;
  /** Only the second one counts: the price row, or 0 for a free gift. */
  cost: readonly [number, price: number];
  /** How often it can be had. */
  buyMax: number;
  rewards: readonly ItemPair[];
}

/** For so many finished tasks of a week. */
export interface GrowthStageRow {
  id: number;
  condit: number;
  /** The first one is shown. */
  rewards: readonly ItemPair[];
  /** Of the server. */
  day: readonly [from: number, to: number];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    OpenactivityTaskRef: readonly GrowthTaskRow[];
    activityGiftRef: readonly GrowthGiftRow[];
    openActivityRewardRef: readonly GrowthStageRow[];
    activityTimeRef?: readonly object[];
  }
}
