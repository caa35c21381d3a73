/*
 * Fills the views of this feature with sample data, so that each can be drawn without playing up
 * to it. Every entry receives a view that exists already, gives it the arguments or player data it
 * needs, and shows it. Cards come from the real tables, while ownership and level are written into
 * the shared player data.
 */
import type { Samples } from '#debug/samples';
import type { ActivityPowerCardView } from '#features/recharge/cards/activity-power-card-view';
import type { ActivityCardShowAwardView } from '#features/recharge/cards/card-gifts-view';
import { giftsOf } from '#features/recharge/cards/card-gifts-view';
import type { PrivilegeCardView } from '#features/recharge/cards/privilege-card-view';
import type { ActivityRechargeView } from '#features/recharge/hub/activity-recharge-view';
import type { ActivitySignInRewardView } from '#features/recharge/hub/activity-sign-in-reward-view';
import type { AccelerateVideoView, AccelerateView } from '#features/stages/speed-up/accelerate-view';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils/server-time';

const { LIFE_CARD, MONTH_CARD } = PRIVILEGE_CARD_ID;

const cardOf = (cardId: number) => sysData.sysActRechargeGift.powerCardConfDic.get(cardId)!;

/** What opens at a level is open meanwhile. */
function withLevel(draw: () => void): void {
  // The level is raised only while draw runs and put back right after, so whatever depends on it
  // has to be read synchronously, not after an await or a timer.
  const role = playerData.role._roleData;
  const { level } = role;
  role.level = 30;
  draw();
  role.level = level;
}

/** The player has the month card, and has not taken anything today. */
function ownMonthCard(): void {
  // Bought this very second with nothing taken, the card counts as in force and its rewards as
  // waiting. The list is replaced as a whole, so no other card remains.
  const card = { cardId: MONTH_CARD, effect: 1, buyTime: getSecond(), buyReward: 0, buyCount: 1 };
  Object.assign(playerData.activityRechargeData, { cardList: [card], dayReward: 0 });
}

export default {
  'view/privilegeCardView': (page: PrivilegeCardView) => {
    // The data has to be in place before the page draws from it.
    ownMonthCard();
    page.show();
    page.init();
  },
  'view/activityCardView': (view: ActivityPowerCardView) => {
    view.initVo(cardOf(LIFE_CARD), undefined);
    view.show();
  },
  'view/recharge/card_gifts': (view: ActivityCardShowAwardView) => {
    view.initData(LIFE_CARD, giftsOf(cardOf(LIFE_CARD)), '终身卡');
    view.show();
  },
  'view/activityRechargeView': (view: ActivityRechargeView) => {
    void view.show();
    // The server knows of no cards, and says so first.
    view.scheduleOnce(() => {
      ownMonthCard();
      // The event makes the open view draw again, and its listeners run inside withLevel so that
      // they see level 30.
      withLevel(() => overallEventTarget.emit('UpdateActivityRecharge'));
    }, 0.3);
  },
  'view/signInRewardView': (page: ActivitySignInRewardView) => withLevel(() => page.show()),
  'view/stages/accelerate': (view: AccelerateView) => view.show(),
  'view/accelerateVideoView': (view: AccelerateVideoView) => {
    // The callback does nothing, as no fight waits for the outcome here.
    view.init(() => {});
    view.show();
  },
} satisfies Samples;
