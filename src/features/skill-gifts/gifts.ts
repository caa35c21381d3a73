import type { SkillGiftRow } from '#features/shop/rows';
import { activityRecord } from '#state/activities';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { decoded, getActivityOpenDay1, getLocalStorage, setLocalStorage } from '#state/utils';

/** What the player has in an activity that raises a skill of his choice. */
export interface SkillGiftRecord {
  /** The item of the chosen skill, 0 for none. */
  choise: number;
  /** Gifts that he has bought. */
  buyDays?: number[];
}

declare module '#state/activities' {
  interface ActivityRecords {
    [ACTIVITY_MODE_TYPE.SKILL_GIFT]: SkillGiftRecord;
  }
}

const recordOf = (actId: number) => activityRecord(ACTIVITY_MODE_TYPE.SKILL_GIFT, actId);

const seenKey = (actId: number) => `${actId}_skillDirectUpgrade`;

/** Gifts that the player has looked at. */
function seenGifts(actId: number): number[] {
  return decoded(getLocalStorage(seenKey(actId)), []);
}

export function saveActivityDirectUpgradeGiftDayGiftRedData(actId: number, giftId: number): void {
  const seen = seenGifts(actId);
  if (!seen.includes(giftId)) setLocalStorage(seenKey(actId), JSON.stringify([...seen, giftId]));
}

/** No skill has been chosen yet. */
export function checkActivityDirectUpgradeGiftSelectSkillRed(actId: number): boolean {
  return recordOf(actId)?.choise === 0;
}

/** The gift can be bought, and the player has not seen it. */
export function checkActivityDirectUpgradeGiftDayGiftRed(actId: number, { id, day }: SkillGiftRow): boolean {
  const isBought = recordOf(actId)?.buyDays?.includes(id);
  return !isBought && day <= getActivityOpenDay1(actId) && !seenGifts(actId).includes(id);
}

export function checkActivityDirectUpgradeGiftDayAllGiftRed(actId: number): boolean {
  const group = sysData.sysActivity.activityConfigs.get(actId)?.clientData?.[0] ?? 0;
  const gifts = sysData.sysShop.skillGiftModelMap.get(group)?.get(recordOf(actId)?.choise ?? 0) ?? [];
  return gifts.some(row => checkActivityDirectUpgradeGiftDayGiftRed(actId, row));
}
