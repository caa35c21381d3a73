/*
 * Shows the page of daily payments with a record in which 6 on one day is taken, while 6 on two
 * days and 30 on one day can be claimed.
 */
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivityDailyAccumulation } from '#features/recharge-days/activity-daily-accumulation';

export default {
  'view/activity/activity_everyday/activity_daily_accumulation': (page: ActivityDailyAccumulation) =>
    showInContainer(page.node, 2_500_001, { recharge: { 1: 6, 2: 30 }, rewards: ['[6,1]'] }),
} satisfies Samples;
