/*
 * Prepares purchase, recharge and gift records in the player's state, then opens the views that
 * read them. Data comes first in each handler that has any; after that the order of show and init
 * or refresh differs from view to view, so it should not be made uniform without checking the view
 * concerned. Times are in seconds and relative to now, which keeps the offers running whenever a
 * sample is opened.
 */
import type { ActivityConsumeView } from '#features/consume-rebate/activity-consume-view';
import type { ContinuousPayView } from '#features/continuous-pay/continuous-pay-view';
import type { ActivityOnlineLottery } from '#features/online-lottery/activity-online-lottery';
import type { ActivitySequenceView } from '#features/sequence-gifts/activity-sequence-view';
import type { BuyoutGiftView } from '#features/shop-offers/buyout-gift-view';
import type { DailyVoucherView } from '#features/shop-offers/daily-voucher-view';
import type { DiscountTipsView } from '#features/shop-offers/discount-tips-view';
import type { TotalRechargeView } from '#features/total-recharge/total-recharge-view';
import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';
import { getSecond } from '#state/utils/server-time';
import type { Samples } from '../samples';

/**
 * One id ties together the record, the end time and the view's init, so all three must use it.
 */
const CONSUME = 100_001;

export default {
  'view/continuousPayView': (view: ContinuousPayView) => {
    playerData.activityRechargeData.continuousPay = { day: 4, list: [1, 2] };
    void view.show();
    view.refreshContinuousPay();
  },
  'view/activityConsume': (view: ActivityConsumeView) => {
    // Stored under the activity's id in a table shared with other activities, so only this entry
    // is replaced.
    playerData.actAlchemyData[CONSUME] = { gapday: 3, taskday: [1], recharge: 98, taskrecharge: [1] };
    // 300,000 seconds leave the activity about three and a half days to run.
    playerData.activityData.activityTimeMap.set(CONSUME, getSecond() + 300_000);
    view.init(CONSUME);
    void view.show();
  },
  'view/totalRechargeView': (page: TotalRechargeView) => {
    // Sets the daily recharge condition to 98; the computed key takes its number from the enum.
    playerData.role.setTaskConditions({ [TaskConditionType.total_rechargeDaily]: 98 });
    // Here gets is a string, unlike the number arrays used for the sequence gifts below.
    playerData.totalRechargeData.totalRechargeData = { gets: '1' };
    page.show();
    void page.init();
  },
  'view/buyoutGiftView': (page: BuyoutGiftView) => {
    // 44103 appears in both tables, bought 2 times in total and once against its limit. 44101 has
    // a total of 7 and no limit entry, so the two gifts cover both cases.
    playerData.shop.replaceAll({ buyTotal: { 44101: 7, 44103: 2 }, buyLimit: { 44103: 1 } });
    page.show();
    page.init();
  },
  'view/discountTipsView': (view: DiscountTipsView) => {
    view.init();
    view.show();
  },
  'view/shop_offers/daily_voucher': (view: DailyVoucherView) => {
    playerData.shop.replaceAll({ buyLimit: { 460001: 1 } });
    view.init();
    view.show();
  },
  'view/activitySequenceView': (view: ActivitySequenceView) => {
    // The group ends in the future and already has gift 101 taken, so it shows a running group
    // that is partly used.
    const groups = [{ groupId: 1, endTime: getSecond() + 300_000, gets: [101] }];
    playerData.sequenceGiftData.giftGroupInfos = { groups };
    void view.show();
    view.initView();
  },
  'view/activityOnlineLottery': (view: ActivityOnlineLottery) => {
    // The reward time lies 100 seconds in the past, so it has already been reached when the view
    // refreshes.
    playerData.onlineData = { rewardNum: 3, rewardTime: getSecond() - 100 };
    void view.show();
    view.refresh();
  },
} satisfies Samples;
