// Gifts for sale to players who have come far. On the screen: 巅峰好礼; in messages: dianfeng.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import type { PaidGoods } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { roleData } from '#ui/home/role-data';
import { viewManage } from '#ui/views/view-manage';
import { endOfPeakGifts } from './offer';

/** Once all are sold the offer is over. */
function takeGift({ typeId }: PaidGoods): void {
  // The record maps pack ids to 0 (for sale) or 1 (sold). Ids outside it are ignored, because
  // other shop gifts come with the same recharge type.
  const role = roleData();
  const { dianfeng = {} } = role;
  if (!(typeId in dianfeng)) return;
  dianfeng[typeId] = 1;
  // With { 1: 1, 2: 0 }, buying 2 leaves no 0, so the record is emptied. An empty record is what
  // makes `hasGifts` false and hides the entrance.
  if (Object.values(dianfeng).includes(0)) return;
  role.dianfeng = {};
  overallEventTarget.emit('DianFengHaoLiUpdate');
}

const hasGifts = () => Object.keys(roleData().dianfeng ?? {}).length > 0;

function end(): void {
  roleData().dianfeng = {};
}

/**
 * Seconds left for the side button, 0 without gifts or with the function closed. The call that
 * finds the time run out also empties the record, so asking has a side effect.
 */
function updateDianFengTime(): number {
  if (!hasGifts() || !sysData.sysFuncOpen.IsOpenFunction(Functions.PEAK_GIFTS)) return 0;
  const left = endOfPeakGifts() - getSecond();
  if (left <= 0) end();
  // During a review the button gets 0, though the record is kept.
  return playerData.isReview ? 0 : left;
}

export default feature({
  opens: {
    [Functions.PEAK_GIFTS]: () => viewManage.open('view/peak_gifts/peak_gifts'),
  },
  entrances: { [Functions.PEAK_GIFTS]: { isShown: hasGifts, endsAt: endOfPeakGifts, ended: end } },
  sideButtons: {
    29: { press: () => sysData.sysFuncOpen.goHome(Functions.PEAK_GIFTS), timeLeft: updateDianFengTime },
  },
  goods: { [rechargeType.shopGift]: takeGift },
});
