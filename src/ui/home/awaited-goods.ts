import { overallEventTarget } from '#state/overall-event-target';
import type { PaidGoods, Takers } from '#state/paid-goods';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { getSecond } from '#state/utils';
import { roleData } from './role-data';

/**
 * What follows from purchases in features that are still to be written. Whoever writes one takes its lines from here into
 * `goods` of the feature's own `index.ts`; nothing is added to this file.
 */
export const goods: Takers = {
  [rechargeType.xianshi]: takeFirstCharge,
};

/** Both offers of a first charge are sold among the timed gifts, and end with the purchase of their own gift alone. */
function takeFirstCharge({ typeId }: PaidGoods): void {
  const role = roleData();
  const { shouchong = [], shouchongex = [] } = role;
  if (shouchongex[0] === typeId) delete role.shouchongex;
  const [giftId, , isBought, ...claimed] = shouchong;
  if (giftId !== typeId || isBought) return;
  // The reward of the first day comes with the purchase.
  role.shouchong = [giftId, getSecond(), 1, ...claimed, 1];
  overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.shouchong });
}
