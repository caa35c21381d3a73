/*
 * Tells whether certain home buttons show a dot. The table holds functions, not results, so each
 * call reads the state as it is then and nothing here has to be reset. The growth button joins two
 * flags of the week, stage rewards and the dot of another function.
 */
import { type Dot, hasDot } from '#state/dots';
import { checkFirstRechargeRed, finishedGrowthTasks, growthOfWeek } from '#state/player/offers';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';

/**
 * The first true check ends the chain; without recharge data the result is undefined, which is
 * falsy.
 */
function hasRecharge(): boolean | undefined {
  const data = playerData.activityRechargeData;
  return (
    data?.getWarOrderRed() ||
    data?.getPowerCardRed() ||
    data?.getFundRed() ||
    data?.getMonthSignRed() ||
    data?.getContinuousPayRed() ||
    data?.getSignFundRed()
  );
}

function hasWildBoss(): boolean | undefined {
  const data = playerData.wildBossData;
  return (
    data?.checkSoloBossRedCondition() ||
    data?.checkWildBossFullAwardCount() ||
    data?.checkMaxLayerWildBossRed()
  );
}

/** A reward for many finished tasks waits. */
function hasGrowthStage(today: number): boolean {
  const finished = finishedGrowthTasks(today);
  const stages = sysData.sysOpenActivity?.openActivityRewardRef ?? [];
  // Both ends of the range count: with days 8 to 14 and condit 5, five finished tasks suffice on
  // day 14 but not on day 15.
  return stages.some(
    ({ id, day: [from, to], condit }) =>
      from <= today && today <= to && condit <= finished && !playerData.chongchiRewards.includes(id),
  );
}

/** Three weeks. */
const LONGEST_GROWTH = 21;

function hasGrowthPath(): boolean {
  const today = getServerOpenDay();
  // Day 21 still passes; from day 22 on none of the checks below runs.
  if (today > LONGEST_GROWTH) return false;
  const { kaifuFlag, giftFlag } = growthOfWeek(today);
  return kaifuFlag || giftFlag || hasGrowthStage(today) || hasDot(Functions.GROWTH_FUND);
}

/** Of buttons that stand for more or for less than one function, by their codes. */
export const buttonDots: Readonly<Record<number, Dot>> = {
  21: hasGrowthPath,
  24: checkFirstRechargeRed,
  26: hasRecharge,
  27: hasWildBoss,
  31: () =>
    sysData.sysFuncOpen.IsOpenFunction(Functions.DAILY_DEAL) &&
    playerData.redData.getRedDataByType(RedPointType.dailyDeal) === 1,
  101: () => playerData.actSailData?.resHas().red === 1,
};
