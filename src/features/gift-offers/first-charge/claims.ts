import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { checkMutilTask } from '#state/tables/task-conditions';
import { calculateExactDaysBetweenTimestamps, getSecond } from '#state/utils';

const REWARD_DAYS = [1, 2, 3];

/** Gift id, time of purchase, whether bought, then the numbers of the claimed days, from 1. */
type FirstCharge = readonly number[];

/** Whether a bought first charge has rewards of that day, from 1, to be claimed now. */
export function hasRewardOf(day: number, [, boughtAt = 0, , ...claimed]: FirstCharge): boolean {
  const days = calculateExactDaysBetweenTimestamps(boughtAt * 1000, getSecond() * 1000);
  const conditions = sysData.sysShop.shopConRef.firstRechargeCondition1 ?? [];
  return !claimed.includes(day) && days >= day - 1 && checkMutilTask(conditions[day - 1]);
}

const hasReward = (record: FirstCharge | undefined): boolean =>
  record?.[2] === 1 && REWARD_DAYS.some(day => hasRewardOf(day, record));

export function checkFirstRechargeRed(): boolean {
  return hasReward(playerData.role._roleData.shouchong);
}

/** The advanced offer is over once it is bought, unless the server leaves it rewards to claim. */
export function checkFirstRechargeExRed(): boolean {
  return hasReward(playerData.role._roleData.shouchongex);
}
