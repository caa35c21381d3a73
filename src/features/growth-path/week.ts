import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';

const WEEK = 7;
const CAN_BE_CLAIMED = 1;

/** Days for which the path is played. What is left of it can be claimed for another week. */
export const LAST_DAY = 14;
const LAST_CLAIM = 21;

/** The growth path shows the days of one week: the first day of the week in which a day of the server lies. */
export const mondayOf = (day: number): number => WEEK * Math.floor((day - 1) / WEEK) + 1;

/** A task of that day is done, and its reward waits. */
export function hasGrowthTask(day: number): boolean {
  const tasks = sysData.sysOpenActivity.dayToActivityTask.get(day) ?? [];
  return tasks.some(({ taskId }) => playerData.chongchiGiftPack[taskId] === CAN_BE_CLAIMED);
}

/** A free gift of that day waits. */
export function hasGrowthGift(day: number): boolean {
  const gifts = sysData.sysOpenActivity.dayToFreeActivityGiftRef.get(day) ?? [];
  return gifts.some(({ id }) => !(id in playerData.kaifuGiftPack));
}

/** Tasks of this week that are done, whether their rewards were taken or not. */
export function finishedGrowthTasks(today: number): number {
  const rows = sysData.sysOpenActivity.openActivityTaskRef;
  const days = Object.keys(playerData.chongchiGiftPack).map(id => rows.get(Number(id))?.type ?? 0);
  return days.filter(day => day >= mondayOf(today) && day <= today).length;
}

/** Whether tasks, and whether free gifts, of this week wait, up to today. */
function growthOfWeek(today: number) {
  const monday = mondayOf(today);
  const days = Array.from({ length: today - monday + 1 }, (_, i) => monday + i);
  return { kaifuFlag: days.some(hasGrowthTask), giftFlag: days.some(hasGrowthGift) };
}

export function checkGrowthPathRedPoint(): { kaifuFlag: boolean; giftFlag: boolean } {
  const today = getServerOpenDay();
  return today > LAST_DAY ? { kaifuFlag: false, giftFlag: false } : growthOfWeek(today);
}

/** A reward for many finished tasks waits. */
function hasGrowthStage(today: number): boolean {
  const finished = finishedGrowthTasks(today);
  return sysData.sysOpenActivity.openActivityRewardRef.some(
    ({ id, day: [from, to], condit }) =>
      from <= today && today <= to && condit <= finished && !playerData.chongchiRewards.includes(id),
  );
}

/** Something waits anywhere on the path, its fund included. */
export function hasGrowthPath(): boolean {
  const today = getServerOpenDay();
  if (today > LAST_CLAIM) return false;
  const { kaifuFlag, giftFlag } = growthOfWeek(today);
  return kaifuFlag || giftFlag || hasGrowthStage(today) || hasDot(Functions.GROWTH_FUND);
}
