import { DAY } from '#startup/game-calendar';
import { playerData } from '../player-data';
import { CycleOperType } from '../public-def/counters';
import { sysData } from '../sys-data';
import { checkMultiTaskTwoCondition, checkMutilTask } from '../tables/task-conditions';
import { calculateExactDaysBetweenTimestamps, getSecond, getServerOpenDay } from '../utils/server-time';

const REWARD_DAYS = [1, 2, 3];

/** Gift id, time of purchase, whether bought, then the numbers of the claimed days, from 1. */
type FirstCharge = readonly number[];

/** Whether a bought first charge has rewards of that day, from 1, to be claimed now. */
export function hasRewardOf(day: number, [, boughtAt = 0, , ...claimed]: FirstCharge): boolean {
  const days = calculateExactDaysBetweenTimestamps(boughtAt * 1000, getSecond() * 1000);
  const conditions = sysData.sysShop?.shopConRef.firstRechargeCondition1 ?? [];
  return !claimed.includes(day) && days >= day - 1 && checkMutilTask(conditions[day - 1]);
}

const hasReward = (record: FirstCharge | undefined): boolean =>
  record?.[2] === 1 && REWARD_DAYS.some(day => hasRewardOf(day, record));

export function checkFirstRechargeRed(): boolean {
  return hasReward(playerData.role?._roleData.shouchong);
}

/** The advanced offer is over once it is bought, unless the server leaves it rewards to claim. */
export function checkFirstRechargeExRed(): boolean {
  return hasReward(playerData.role?._roleData.shouchongex);
}

/** Seconds for which a gift is still offered, by its id and the start of the offer; nothing for one without a row. */
export function timeLeftOf([giftId = 0, start = 0]: readonly number[]): number | undefined {
  const row = sysData.sysShop?.idToGiftRef.get(giftId);
  return row && row.effectTime + start - getSecond();
}

const WEEK = 7;

/** The peak gifts are sold until the daily reset that ends the server's first week. */
export function endOfPeakGifts(): number {
  return DAY * (WEEK - getServerOpenDay()) + playerData.cycle.getCysNum(CycleOperType.Reset_time_Day0);
}

const GROWTH_DAYS = 14;
const CAN_BE_CLAIMED = 1;

/** The growth path shows the days of one week: the first day of the week in which a day of the server lies. */
export const mondayOf = (day: number): number => WEEK * Math.floor((day - 1) / WEEK) + 1;

/** A task of that day is done, and its reward waits. */
export function hasGrowthTask(day: number): boolean {
  const tasks = sysData.sysOpenActivity?.dayToActivityTask.get(day) ?? [];
  return tasks.some(({ taskId }) => playerData.chongchiGiftPack[taskId] === CAN_BE_CLAIMED);
}

/** A free gift of that day waits. */
export function hasGrowthGift(day: number): boolean {
  const gifts = sysData.sysOpenActivity?.dayToFreeActivityGiftRef.get(day) ?? [];
  return gifts.some(({ id }) => !(id in playerData.kaifuGiftPack));
}

/** Tasks of this week that are done, whether their rewards were taken or not. */
export function finishedGrowthTasks(today: number): number {
  const rows = sysData.sysOpenActivity?.openActivityTaskRef;
  const days = Object.keys(playerData.chongchiGiftPack).map(id => rows?.get(Number(id))?.type ?? 0);
  return days.filter(day => day >= mondayOf(today) && day <= today).length;
}

/** Whether tasks, and whether free gifts, of this week wait, up to today. */
export function growthOfWeek(today: number) {
  const monday = mondayOf(today);
  const days = Array.from({ length: today - monday + 1 }, (_, i) => monday + i);
  return { kaifuFlag: days.some(hasGrowthTask), giftFlag: days.some(hasGrowthGift) };
}

export function checkGrowthPathRedPoint(): { kaifuFlag: boolean; giftFlag: boolean } {
  const today = getServerOpenDay();
  return today > GROWTH_DAYS ? { kaifuFlag: false, giftFlag: false } : growthOfWeek(today);
}

/** The text lists ids; one that is part of a longer id counts too. */
export function isPreviewClaimed(id: number): boolean {
  return playerData.systemForecast.includes(String(id));
}

/** Functions that open later: first what can be claimed for them, last what has been. */
export function functionPreviews() {
  const rows = [...(sysData.sysActivity?.activityFunctionPreviewConfigs.values() ?? [])];
  const entries = rows.map(row => ({
    row,
    isGet: isPreviewClaimed(row.Id),
    isFinished: checkMultiTaskTwoCondition(row.eventConfig, row.otherEventConfig),
  }));
  const waiting = entries.filter(({ isGet }) => !isGet);
  return [
    ...waiting.filter(({ isFinished }) => isFinished),
    ...waiting.filter(({ isFinished }) => !isFinished),
    ...entries.filter(({ isGet }) => isGet),
  ];
}

export type FunctionPreviewEntry = ReturnType<typeof functionPreviews>[number];

export function checkFunctionPreviewRed(): boolean {
  return functionPreviews().some(({ isGet, isFinished }) => !isGet && isFinished);
}

/** A free cargo of today's deal waits. */
export function getDailyDealRed(): boolean {
  const { dailyDealInfo } = playerData;
  const { sysDailyRecharge, sysShop } = sysData;
  const today = getServerOpenDay();
  const deal = sysDailyRecharge?.dailyRechargeConf.find(
    ({ day: [from, to] }) => from <= today && today <= to,
  );
  if (!deal || !dailyDealInfo) return false;
  return deal.cargo.some(
    (shopId, i) => sysShop?.findByIdShopRef(shopId)?.amount === 0 && dailyDealInfo[i] === 0,
  );
}
