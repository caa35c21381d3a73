import { sysData } from '#state/sys-data';
import { checkMutilTask, checkTask } from '#state/tables/task-conditions';
import { type FundRecord, ownedTiers } from './records';
import type { FundRewardRow, FundRow } from './rows';

/** In the hub's list. */
const LISTED = 1;

/** Tiers that the player has bought of a step. */
export const boughtTiers = (record: FundRecord | undefined, fundId: number, step: number): number =>
  record?.stepBuy?.[100 * fundId + step] ?? 0;

export const rewardRowsOf = (fundId: number, step: number): FundRewardRow[] =>
  (sysData.sysActRechargeGift.fundAwaradConfigs.get(fundId) ?? []).filter(row => row.belongStep === step);

/** Rewards are reached one after the other: what comes after the first that is not does not count. */
export function reachedRewards(rows: readonly FundRewardRow[]): number {
  const next = rows.findIndex(({ effectConfig }) => !checkTask(effectConfig).finish);
  return next < 0 ? rows.length : next;
}

/** The highest reward that was reached has something on the player's tiers. */
export function hasStepReward(
  record: FundRecord | undefined,
  { id, step, effectConfig }: FundRow,
  rows: readonly FundRewardRow[],
): boolean {
  if (!record || !checkMutilTask(effectConfig)) return false;
  const last = rows[reachedRewards(rows) - 1];
  return !!last && record.rewardGets?.[last.rewardsId] !== ownedTiers(boughtTiers(record, id, step));
}

/** The first steps of the funds that stand among the recharge gifts. */
export const listedFunds = (): FundRow[] =>
  [...sysData.sysActRechargeGift.fundConfigs.values()].flatMap(([first]) =>
    first?.type === LISTED && checkMutilTask(first.effectConfig) ? [first] : [],
  );
