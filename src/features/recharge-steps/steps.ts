import type { ItemPair } from '#state/public-def/items';
import { TaskState } from '#state/task-progress';

/** For whoever has paid so many yuan since the activity began. */
export interface RechargeStepRow {
  group: number;
  money: number;
  reward: readonly ItemPair[];
}

export interface RechargeStepsRecord {
  /** Yuan. */
  recharge: number;
  /** The sums whose rewards the player has. */
  rewards: number[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericRechargeActivityRef?: readonly RechargeStepRow[];
  }
}

export function stepState(
  { recharge, rewards }: RechargeStepsRecord,
  { money }: Pick<RechargeStepRow, 'money'>,
): TaskState {
  if (rewards.includes(money)) return TaskState.claimed;
  return recharge >= money ? TaskState.claimable : TaskState.running;
}
