import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { checkMutilTask, checkTask } from '#state/tables/task-conditions';
import { isMarkedForToday, markForToday } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { confirmByTips } from '#ui/widgets/confirm';
import { type FundRecord, ownedTiers } from './records';
import type { FundRewardRow, FundRow } from './rows';

/** In the hub's list. */
const LISTED = 1;
/** The fund that pays for opened boxes with what opens more. */
const OF_BOXES = 10_002;
const BOXES_RUN_OUT = 180_002;
/** The day on which the player was last told of it. */
const TOLD = 'box_fund_offer';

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

/** Something of it has been paid for, and not all of that has been taken. */
const isUnfinished = (record: FundRecord | undefined, steps: readonly FundRow[]): boolean =>
  steps.some(({ id, step }) => {
    const bought = boughtTiers(record, id, step);
    const isLeft = ({ rewardsId }: FundRewardRow) => record?.rewardGets?.[rewardsId] !== ownedTiers(bought);
    return bought > 0 && rewardRowsOf(id, step).some(isLeft);
  });

/**
 * The first steps of the funds that stand among the recharge gifts. Others join them for who has paid: they may no longer
 * be offered where he bought them.
 */
export const listedFunds = (): FundRow[] =>
  [...sysData.sysActRechargeGift.fundConfigs.values()].flatMap(steps => {
    const [first] = steps;
    if (!first || !checkMutilTask(first.effectConfig)) return [];
    const isListed = first.type === LISTED || isUnfinished(playerData.activityRechargeData.fundInfo, steps);
    return isListed ? [first] : [];
  });

/** Few boxes are left: once a day the player hears of the fund that brings more, as soon as nothing else is open. */
export function offerBoxFund(record: FundRecord | undefined): void {
  const isForSale =
    sysData.sysFuncOpen.IsOpenFunction(Functions.GROWTH_FUND) && boughtTiers(record, OF_BOXES, 1) === 0;
  if (!record || !isForSale || playerData.isReview || isMarkedForToday(TOLD)) return;
  greetings.add(Greeting.fund, () => {
    markForToday(TOLD);
    confirmByTips(BOXES_RUN_OUT, () => sysData.sysFuncOpen.goHome(Functions.GROWTH_FUND, OF_BOXES));
  });
}
