import { playerData } from '../player-data';
import { calculateExactDaysBetweenTimestamps, getSecond, getServerOpenDay } from '../server-time';
import { sysData } from '../sys-data';
import { checkMultiTaskTwoCondition, checkMutilTask } from '../tables/task-conditions';

const REWARD_DAYS = [0, 1, 2];

/** Gift id, time of purchase, whether bought, then the numbers of the claimed days, from 1. */
type FirstCharge = readonly number[];

function hasReward(record: FirstCharge | undefined): boolean {
  if (!record?.[2] || record.length >= 6) return false;
  const days = calculateExactDaysBetweenTimestamps(record[1]! * 1000, getSecond() * 1000);
  const conditions = sysData.sysShop?.shopConRef.firstRechargeCondition1 ?? [];
  return REWARD_DAYS.some(
    day => day <= days && !record.slice(3).includes(day + 1) && checkMutilTask(conditions[day]),
  );
}

export function checkFirstRechargeRed(): boolean {
  return hasReward(playerData.role?._roleData.shouchong);
}

/** The advanced offer is over once it is bought, unless the server leaves it rewards to claim. */
export function checkFirstRechargeExRed(): boolean {
  return hasReward(playerData.role?._roleData.shouchongex);
}

const GROWTH_DAYS = 14;
const CAN_BE_CLAIMED = 1;

/** Of the tasks and of the free gifts of the growth path, which shows the days of one week. */
export function checkGrowthPathRedPoint(): { kaifuFlag: boolean; giftFlag: boolean } {
  const today = getServerOpenDay();
  const { sysOpenActivity } = sysData;
  if (today > GROWTH_DAYS || !sysOpenActivity) return { kaifuFlag: false, giftFlag: false };
  const monday = 7 * Math.floor((today - 1) / 7) + 1;
  const days = Array.from({ length: today - monday + 1 }, (_, i) => monday + i);
  const tasks = days.flatMap(day => sysOpenActivity.dayToActivityTask.get(day) ?? []);
  const gifts = days.flatMap(day => sysOpenActivity.dayToFreeActivityGiftRef.get(day) ?? []);
  return {
    kaifuFlag: tasks.some(({ taskId }) => playerData.chongchiGiftPack[taskId] === CAN_BE_CLAIMED),
    giftFlag: gifts.some(({ id }) => !(id in playerData.kaifuGiftPack)),
  };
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
