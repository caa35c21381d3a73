import { fetchTickets } from '#features/copies/hub/tickets';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import type { PaidGoods } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import { ActivityRechargeData, tellCards } from './activity-recharge-data';
import { SysActivityRechargeGift } from './sys-activity-recharge-gift';
import { SysLoginRecharge } from './sys-login-recharge';

const {
  openid_190007: MONTH_CARD,
  openid_190008: LIFE_CARD,
  openid_190033: CARDS,
  openId_190034: WAR_ORDER,
  openId_190038: SIGN_IN_REWARDS,
} = FunctionOpenId;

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
    [CARDS]: () => playerData.activityRechargeData.getPowerCardRed(),
    [WAR_ORDER]: () => playerData.activityRechargeData.getNewWarOrderRed(),
    [SIGN_IN_REWARDS]: () => playerData.activityRechargeData.getSignInRewardRed(),
  },
  opens: {
    [CARDS]: () => void sysData.sysFuncOpen.goHomeEnter3View(CARDS),
    [SIGN_IN_REWARDS]: () => void sysData.sysFuncOpen.goHomeEnter3View(SIGN_IN_REWARDS),
    [MONTH_CARD]: () => playerData.activityRechargeData.openCardView(MONTH_CARD),
    [LIFE_CARD]: () => playerData.activityRechargeData.openCardView(LIFE_CARD),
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
