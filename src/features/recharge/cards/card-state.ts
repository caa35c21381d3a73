/*
 * Works out from a card's row and the player's record whether it is bought and claimed, what time
 * text it gets, and whether it may be bought yet. State and time are computed on each call from
 * the current second and nothing is stored, so the same record can give another answer once the
 * day turns.
 */
import type { PrivilegeCard } from '#messages/records/privilege-card';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeDayString } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { CardRow } from '../rows';
import { cardEnd, dailyRewards, isForGood, isTakenToday } from './card-rules';

export const PrivilegeCardState = {
  NO_BUY: 0,
  /** Its rewards of today wait. */
  BUY: 1,
  GET_REWARD: 2,
  /** In force, and without daily rewards. */
  NO_REWRAD: 3,
} as const;
export type PrivilegeCardState = (typeof PrivilegeCardState)[keyof typeof PrivilegeCardState];

export type CardRecord = PrivilegeCard | null | undefined;

export function cardState(row: CardRow, record: CardRecord): PrivilegeCardState {
  if (record?.effect !== 1) return PrivilegeCardState.NO_BUY;
  // Asked before the claim time: without daily rewards there is no claim, and the card would pass
  // for `BUY`.
  if (dailyRewards(row).length === 0) return PrivilegeCardState.NO_REWRAD;
  const isTaken = isTakenToday(record.buyReward ?? 0, getSecond());
  return isTaken ? PrivilegeCardState.GET_REWARD : PrivilegeCardState.BUY;
}

/** How long the card stays in force, or would. */
export function cardTime(row: CardRow, record: CardRecord): string {
  if (isForGood(row)) return '永久有效';
  if (record?.effect !== 1) return `有效期${row.effectTime}天`;
  // 30 days bought on day 100 run to the start of day 130; after that the rest is held at 0.
  return `剩余${getTimeDayString(Math.max(0, cardEnd(row, record.buyTime ?? 0) - getSecond()))}`;
}

/** The levels of a card are bought one after the other. */
function missingLevel({ type, lv }: CardRow): CardRow | undefined {
  // Level 3 looks for level 2. Where no row lies below, the card can be bought at once.
  const below = sysData.sysActRechargeGift.powerCardConfTypeDic[type]?.find(row => row.lv === lv - 1);
  const isThere = !below || playerData.activityRechargeData.getCardVoById(below.id).effect === 1;
  return isThere ? undefined : below;
}

export function buyCard(row: CardRow): void {
  const missing = missingLevel(row);
  if (missing) viewManage.showTips(`请先激活${missing.name}`);
  else playerData.shop.shopBuyByValue(row.id, rechargeType.shopGift, row.price);
}
