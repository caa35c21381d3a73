import { type Dot, hasDot } from '#state/dots';
import { checkFirstRechargeRed } from '#state/player/offers';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';

const { openid_180002: GROWTH_FUND, openid_190017: DAILY_DEAL } = FunctionOpenId;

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

const CAN_BE_CLAIMED = 1;
const WEEKS_OF_GROWTH = 3;

/** The growth path shows one week at a time. */
function hasGrowthPath(): boolean {
  const growth = sysData.sysOpenActivity;
  const today = getServerOpenDay();
  const week = Math.floor((today - 1) / 7);
  if (!growth || week >= WEEKS_OF_GROWTH) return false;
  const monday = 7 * week + 1;
  const { chongchiGiftPack, kaifuGiftPack, chongchiRewards } = playerData;
  const days = Array.from({ length: today - monday + 1 }, (_, i) => monday + i);
  const tasks = days.flatMap(day => growth.dayToActivityTask.get(day) ?? []);
  if (tasks.some(({ taskId }) => chongchiGiftPack[taskId] === CAN_BE_CLAIMED)) return true;
  const gifts = days.flatMap(day => growth.dayToFreeActivityGiftRef.get(day) ?? []);
  if (gifts.some(({ id }) => !(id in kaifuGiftPack))) return true;

  const finished = Object.keys(chongchiGiftPack).filter(id => {
    const day = growth.openActivityTaskRef.get(Number(id))?.type ?? 0;
    return day >= monday && day <= today;
  }).length;
  const isStageOpen = growth.openActivityRewardRef.some(
    ({ id, day: [from, to], condit }) =>
      from <= today && today <= to && condit <= finished && !chongchiRewards.includes(id),
  );
  return isStageOpen || hasDot(GROWTH_FUND);
}

/** Of buttons that stand for more or for less than one function, by their codes. */
export const buttonDots: Readonly<Record<number, Dot>> = {
  21: hasGrowthPath,
  24: checkFirstRechargeRed,
  26: hasRecharge,
  27: hasWildBoss,
  31: () =>
    sysData.sysFuncOpen.IsOpenFunction(DAILY_DEAL) &&
    playerData.redData.getRedDataByType(RedPointType.dailyDeal) === 1,
  101: () => playerData.actSailData?.resHas().red === 1,
};
