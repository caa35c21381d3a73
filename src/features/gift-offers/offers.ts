import { fashions } from '#features/role/fashion-model';
import type { GiftRow } from '#features/shop/rows';
import { CCError } from '#startup/cc-log';
import { MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { rewardsFor } from './rewards';

export const giftOf = (giftId = 0): GiftRow | undefined => sysData.sysShop.idToGiftRef.get(giftId);

/** Seconds for which a gift is still offered, by its id and the start of the offer; nothing for one without a row. */
export function timeLeftOf([giftId, start = 0]: readonly number[]): number | undefined {
  const gift = giftOf(giftId);
  return gift && gift.effectTime + start - getSecond();
}

/** Of the player's careers, from 1 to 3. */
export const ownFamily = (): number => sysData.sysHero.getRoleCareerById(playerData.getRoleId()) || 1;

/** What the gift brings him on a day, from 1. */
export function ownRewards({ rewards }: GiftRow, day = 1) {
  const { sysSkill, sysHero } = sysData;
  const tables = { skillRef: sysSkill.skilllist, roleRef: sysHero.list, dressSumRef: fashions() };
  return rewardsFor(playerData.getRoleId(), rewards[day - 1], tables);
}

/** What follows from the purchase is told to `takeGift`. */
export function buyGift({ id, price }: GiftRow, productName: string, from: string): void {
  const order = { type: rechargeType.xianshi, typeId: id, rechargeId: price[0] ?? 0, productName };
  payMgr.pay(order, ({ code, msg }) => {
    if (code !== MsgCode.OK) CCError(from, msg);
  });
}
