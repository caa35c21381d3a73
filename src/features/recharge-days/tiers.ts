import type { ItemPair } from '#state/public-def/items';
import { TaskState } from '#state/task-progress';

/** For whoever has paid `money` yuan on each of `day` days. */
export interface RechargeDaysRow {
  group: number;
  money: number;
  day: number;
  reward: readonly ItemPair[];
}

export interface RechargeDaysRecord {
  /** Yuan, by the day of the activity. */
  recharge: Record<number, number>;
  /** What the player has taken: sum and days as the text `[6,3]`. */
  rewards: string[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericRechargeRef?: readonly RechargeDaysRow[];
  }
}

type Tier = Pick<RechargeDaysRow, 'money' | 'day'>;

export const tierKey = ({ money, day }: Tier): string => JSON.stringify([money, day]);

/** Days on which the player has paid that much. */
export const daysOf = ({ recharge }: RechargeDaysRecord, money: number): number =>
  Object.values(recharge).filter(paid => paid >= money).length;

export function tierState(record: RechargeDaysRecord, tier: Tier): TaskState {
  if (record.rewards.includes(tierKey(tier))) return TaskState.claimed;
  return daysOf(record, tier.money) >= tier.day ? TaskState.claimable : TaskState.running;
}
