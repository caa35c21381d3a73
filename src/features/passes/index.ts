// Rewards in two rows, one of them bought. On the screen: 战令, 基金, 每月签到; in messages: fund, monthSign.

import { Component } from '#engine/component';
import { fetchRecord, renewSoon } from '#features/activities/records';
import { groupOf } from '#state/activities';
import { tellRed } from '#state/dots';
import type { EventPayloads } from '#state/event-payloads';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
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
import { WarOrderPage } from './war-order-page';

/** The fund that is there for all, whatever the day. */
const FUND = 10_001;

/** The days of the growth path. */
const GROWTH_DAYS = 14;

/** The server's first week has a fund of its own. */
const growthFund = () => (getServerOpenDay() > 7 ? 20_002 : 20_001);

/** Points of a war order come with all kinds of rewards. */
export class WarOrderPoints extends Component {
  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.#itemChanged, this);
  }

  #itemChanged = ({ id }: EventPayloads['BagItemChange'][0]): void => {
    for (const { actId, actType } of playerData.activityData.activityMap.values()) {
      const order = sysData.sysActRechargeGift.battleConfigs.get(groupOf(actId));
      if (actType === ACTIVITY_MODE_TYPE.ZHANLING && order?.experience === id) renewSoon(actId);
    }
  };
}

/** War orders, funds and sign-ins: bought once, they bring something for all that the player does. */
export default feature({
  onHome: [WarOrderPoints],
  activities: {
    [ACTIVITY_MODE_TYPE.ZHANLING]: {
      page: 'view/passes/war_order',
      fillPage(page, parentId, actId) {
        if (!(page instanceof WarOrderPage)) return;
        page.init(parentId, actId);
        page.showTheme();
      },
      showPage: page => page instanceof WarOrderPage && page.showAnew(),
      blank: () => ({ exp: 0, stage: 0, rewardGets: {}, taskGets: [], boxGetNum: 0 }),
      begin: fetchRecord,
      isRed({ actId }) {
        const [warOrderId = 0] = sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
        return playerData.activityRechargeData.checkWarOrderRed(warOrderId);
      },
    },
    [ACTIVITY_MODE_TYPE.SIGN_FUND]: {
      page: 'view/passes/sign_fund',
      blank: () => ({ buy: 0, getDays: [] }),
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
