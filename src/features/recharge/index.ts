// What is sold for money, gathered in one view. On the screen: 充值好礼; in messages: privilege.

import { fetchTickets } from '#features/copies/hub/tickets';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import type { PaidGoods } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import { whileTrue } from '#ui/home/side/to-function';
import { viewManage } from '#ui/views/view-manage';
import { ActivityRechargeData, tellCards } from './activity-recharge-data';
import { SysActivityRechargeGift } from './sys-activity-recharge-gift';
import { SysLoginRecharge } from './sys-login-recharge';

/**
 * Gives back the promise, so that `returned` can wait for the cards, while purchases and the daily
 * clear let it run by itself.
 */
const requestCardMsg = () => playerData.activityRechargeData.requestRecharData(tellCards);

/** Whatever was bought counts for the sign-ins that go by payments. */
function countPayment(): void {
  // Neither request is awaited: handling a purchase does not wait for the sign-ins to be brought
  // up to date.
  void playerData.activityRechargeData.updateMonthSignInfo();
  void playerData.activityRechargeData.updateContinuousPay();
}

/** Copies hold more tickets for owners of cards. */
function takeGift({ typeId }: PaidGoods): void {
  // Needed here because `takeGift` replaces `countPayment` for the shop gifts; without it, their
  // payments would not count for the sign-ins.
  countPayment();
  // `typeId` is looked up as the id of a card. Shop gifts that are no cards stop here, since
  // neither the cards nor the tickets change with them.
  if (!sysData.sysActRechargeGift.powerCardConfDic.has(typeId)) return;
  void requestCardMsg();
  void fetchTickets();
}

/**
 * The same six checks that `ActivityRechargeView` divides between the dots of its two tabs. A new
 * kind of reward has to be added in both places, or the side button and the tabs will disagree.
 */
function hasRecharge(): boolean {
  const data = playerData.activityRechargeData;
  return (
    data.getWarOrderRed() ||
    data.getPowerCardRed() ||
    data.getFundRed() ||
    data.getMonthSignRed() ||
    data.getContinuousPayRed() ||
    data.getSignFundRed()
  );
}

/**
 * In `goods` every kind of payment first gets `countPayment`, then `shopGift` gets `takeGift`. The
 * order matters, as a later key overrides an earlier one; with the spread last, buying a card
 * would no longer refresh the cards and tickets.
 */
export default feature({
  player: { activityRechargeData: ActivityRechargeData },
  tables: { sysActRechargeGift: SysActivityRechargeGift, sysLoginRecharge: SysLoginRecharge },
  goods: {
    ...Object.fromEntries(Object.values(rechargeType).map(kind => [kind, countPayment])),
    [rechargeType.shopGift]: takeGift,
  },
  dots: {
    // The checks are wrapped in functions, so they read the player's data each time they are asked
    // and not once when the feature is defined.
    [Functions.PRIVILEGE_CARDS]: () => playerData.activityRechargeData.getPowerCardRed(),
    [Functions.WAR_ORDER]: () => playerData.activityRechargeData.getNewWarOrderRed(),
    [Functions.SIGN_IN_REWARDS]: () => playerData.activityRechargeData.getSignInRewardRed(),
  },
  opens: {
    [Functions.PRIVILEGE_CARDS]: 'privilegeCardView',
    [Functions.SIGN_IN_REWARDS]: 'signInRewardView',
    // These two functions open a card by the function's id, whereas the offers in the list pass
    // the card's row and record.
    [Functions.MONTH_CARD]: () => playerData.activityRechargeData.openCardView(Functions.MONTH_CARD),
    [Functions.LIFE_CARD]: () => playerData.activityRechargeData.openCardView(Functions.LIFE_CARD),
  },
  sideButtons: {
    26: {
      press: () => viewManage.open(DRD.viewObject.activityRechargeView),
      // The side button goes by the function of the privilege cards alone, even though the view
      // behind it also holds war orders and funds.
      timeLeft: () => whileTrue(sysData.sysFuncOpen.IsOpenFunction(Functions.PRIVILEGE_CARDS)),
      dot: hasRecharge,
    },
  },
  atHome: {
    cards: requestCardMsg,
    [Functions.MONTH_SIGN]: () => playerData.activityRechargeData.updateMonthSignInfo(),
    [Functions.CONTINUOUS_PAY]: () => playerData.activityRechargeData.updateContinuousPay(),
    consumption: () => playerData.activityRechargeData.updateConsumeData(),
  },
  // Cards run out at midnight, and bring their rewards anew.
  pushes: { onDailyClear: () => void requestCardMsg() },
  returned() {
    const data = playerData.activityRechargeData;
    // All four start together and none waits for another. If one fails, the whole promise fails,
    // though the others run on.
    return Promise.all([
      requestCardMsg(),
      data.requestFundInfo(),
      data.fetchMonthSign(),
      data.updateContinuousPay(),
    ]);
  },
});
