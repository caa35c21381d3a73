// Rewards in two rows, one of them bought. On the screen: 战令, 基金, 每月签到; in messages: fund, monthSign.

import { fetchRecord } from '#features/activities/records';
import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { openFund } from './activity-fund-view';
import { openWarOrder } from './activity-war-order-view';
import { canSign } from './month-sign-view';

/** The fund that is there for all, whatever the day. */
const FUND = 10_001;

/** The days of the growth path. */
const GROWTH_DAYS = 14;

/** The server's first week has a fund of its own. */
const growthFund = () => (getServerOpenDay() > 7 ? 20_002 : 20_001);

/** War orders, funds and sign-ins: bought once, they bring something for all that the player does. */
export default feature({
  activities: {
    [ACTIVITY_MODE_TYPE.ZHANLING]: {
      page: 'view/passes/war_order',
      begin: fetchRecord,
      isRed({ actId }) {
        const [warOrderId = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
        return playerData.activityRechargeData.checkWarOrderRed(warOrderId);
      },
    },
    [ACTIVITY_MODE_TYPE.SIGN_FUND]: {
      page: 'view/passes/sign_fund',
      begin: fetchRecord,
      isRed: ({ actId }) => playerData.activityRechargeData.checkSignFundRed(actId),
      recordCame: () => tellRed(RedPointType.rechargeGift),
    },
  },
  dots: {
    [Functions.GROWTH_FUND]: () => playerData.activityRechargeData.checkFundRed(growthFund()),
    [Functions.MONTH_SIGN]: () => canSign(playerData.activityRechargeData.monthSignInfo ?? { isSigned: 1 }),
  },
  entrances: { [Functions.GROWTH_FUND]: { isShown: () => getServerOpenDay() <= GROWTH_DAYS } },
  sideButtons: {
    23: { press: () => openFund(FUND), timeLeft: () => Number.POSITIVE_INFINITY },
  },
  opens: {
    [Functions.MONTH_SIGN]: 'activityMonthSignView',
    [Functions.GROWTH_FUND]: fundId => openFund(Number(fundId ?? growthFund())),
    [Functions.WAR_ORDER]: warOrderId =>
      openWarOrder(warOrderId === undefined ? undefined : Number(warOrderId)),
  },
  goods: { [rechargeType.fund]: () => void playerData.activityRechargeData.requestFundInfo() },
  pushes: {
    // A new day, perhaps of a new month, for which nothing has been paid yet.
    onDailyClear: () => void playerData.activityRechargeData.fetchMonthSign(),
  },
});
