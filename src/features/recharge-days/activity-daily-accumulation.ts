/*
 * Draws the page of an activity that rewards paying a given sum on a number of days. A refresh
 * takes the player's record, counts for the tiers of the page's group how many days reached their
 * sum, and turns this into the stack, progress texts and states. The state decides whether a tap
 * claims a reward or leads to the shop. `tiersOf` also serves the red point of the feature, so
 * both judge the same rows.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { takeReward } from '#features/activities/records';
import { activityRecord } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { getActivityOpenDay, getRechargeUnit } from '#state/utils';
import { ActivityEveryDaySVItem1 } from '#ui/activities/every-day-item';
import { TimedPage } from '#ui/activities/timed-page';
import { CoinStack } from '#ui/kit/coin-stack';
import { RowList } from '#ui/kit/row-list';
import { daysOf, type RechargeDaysRow, tierState } from './tiers';

/** Rewards for paying on several days. */
export class ActivityDailyAccumulation extends TimedPage {
  tipsTxt = ref(Label);
  content = ref(RowList);
  stack = ref(CoinStack);

  override refresh(): void {
    const record = activityRecord(ACTIVITY_MODE_TYPE.DAILY_ACCUMULATION, this._actId);
    // Without a record nothing is drawn and the page stays as it was.
    if (!record) return;
    const today = getActivityOpenDay(playerData.activityData.activityOpenTimeMap.get(this._actId) ?? 0);
    // A day without payments has no entry under its number, hence the 0.
    this.tipsTxt.text = `今日已充值${record.recharge[today] ?? 0}${getRechargeUnit()}`;
    const tiers = tiersOf(this.group);
    // The share of tiers reached, whether claimed or not. With 6 paid on one day and 30 on
    // another, the sum 6 has two days and the sum 30 has one, so 3 of 10 tiers give 0.3.
    this.stack.show(tiers.filter(({ money, day }) => daysOf(record, money) >= day).length / tiers.length);
    // Days beyond the tier are cut off in the tips: five paid days show as 3/3 on a tier of 3.
    this.content.showRows(tiers, ActivityEveryDaySVItem1, (item, { money, day, reward }) => {
      const state = tierState(record, { money, day });
      item.setData({
        title: `累计${day}天充值${money}${getRechargeUnit()}`,
        tips: `${Math.min(daysOf(record, money), day)}/${day}`,
        rewards: reward,
        state,
        way: '充值',
        // Uses the state from this refresh, so the rows must be drawn again after a claim. Sum and
        // days together name the reward, as in the record.
        tapped: () =>
          state === TaskState.claimable
            ? takeReward(this._actId, money, day)
            : sysData.sysFuncOpen.goHome(Functions.GOLD_SHOP),
      });
    });
  }
}

/**
 * Keeps the tiers of one sum together. The key has to be the exact text that the lookup builds,
 * group before sum.
 */
export function tiersOf(group: number): RechargeDaysRow[] {
  const { sysActGeneric } = sysData;
  return sysActGeneric
    .getMoneyByGroup(group)
    .flatMap(money => sysActGeneric.getActivityGenericRechargeRefByKey(JSON.stringify([group, money])));
}
