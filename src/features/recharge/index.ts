import { fetchTickets } from '#features/copies/hub/tickets';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import type { PaidGoods } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import { ActivityRechargeData, tellCards } from './activity-recharge-data';
import { SysActivityRechargeGift } from './sys-activity-recharge-gift';
import { SysLoginRecharge } from './sys-login-recharge';

function fetchCards(): void {
  playerData.activityRechargeData.requestRecharData(tellCards);
}

/** Whatever was bought counts for the sign-ins that go by payments. */
function countPayment(): void {
  void playerData.activityRechargeData.updateMonthSignInfo();
  void playerData.activityRechargeData.updateContinuousPay();
}

/** Copies hold more tickets for owners of cards. */
function takeGift({ typeId }: PaidGoods): void {
  countPayment();
  if (!sysData.sysActRechargeGift.powerCardConfDic.has(typeId)) return;
  fetchCards();
  void fetchTickets();
}

export default feature({
  player: { activityRechargeData: ActivityRechargeData },
  tables: { sysActRechargeGift: SysActivityRechargeGift, sysLoginRecharge: SysLoginRecharge },
  goods: {
    ...Object.fromEntries(Object.values(rechargeType).map(kind => [kind, countPayment])),
    [rechargeType.shopGift]: takeGift,
  },
  dots: {
    [Functions.PRIVILEGE_CARDS]: () => playerData.activityRechargeData.getPowerCardRed(),
    [Functions.WAR_ORDER]: () => playerData.activityRechargeData.getNewWarOrderRed(),
    [Functions.SIGN_IN_REWARDS]: () => playerData.activityRechargeData.getSignInRewardRed(),
  },
  opens: {
    [Functions.PRIVILEGE_CARDS]: () => void sysData.sysFuncOpen.goHomeEnter3View(Functions.PRIVILEGE_CARDS),
    [Functions.SIGN_IN_REWARDS]: () => void sysData.sysFuncOpen.goHomeEnter3View(Functions.SIGN_IN_REWARDS),
    [Functions.MONTH_CARD]: () => playerData.activityRechargeData.openCardView(Functions.MONTH_CARD),
    [Functions.LIFE_CARD]: () => playerData.activityRechargeData.openCardView(Functions.LIFE_CARD),
  },
  // Cards run out at midnight, and bring their rewards anew.
  pushes: { onDailyClear: fetchCards },
  returned() {
    const data = playerData.activityRechargeData;
    fetchCards();
    void data.requestFundInfo();
    void data.fetchMonthSign();
    void data.updateContinuousPay();
  },
});
