/*
 * Draws the page of an activity that rewards the total of all payments. A refresh reads the
 * record, fetches the steps of the page's group, passes them through `inOrder` with their states
 * and fills the row list. `stepState` judges a step for the order and again for its row, from the
 * same record, so the two agree. The state also decides whether a tap claims or leads to the shop.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { takeReward } from '#features/activities/records';
import { activityRecord } from '#state/activities';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import { TimedPage } from '#ui/activities/timed-page';
import { CoinStack } from '#ui/kit/coin-stack';
import { RowList } from '#ui/kit/row-list';
import { stepState } from './steps';

/** Rewards for all that the player pays while the activity runs. */
export class ActivityAccumulationRecharge extends TimedPage {
  tipsTxt = ref(Label);
  content = ref(RowList);
  stack = ref(CoinStack);

  override refresh(): void {
    const record = activityRecord(ACTIVITY_MODE_TYPE.ACCUMULATION_RECHARGE, this._actId);
    // Without a record the page keeps what it shows.
    if (!record) return;
    this.tipsTxt.text = `已充值${record.recharge}元`;
    const steps = sysData.sysActGeneric.getActivityGenericRechargeActivityRefByGroup(this.group);
    // The share of steps reached, claimed ones included: 98 yuan reach 6, 30 and 68, so 3 of 8
    // steps give 0.375.
    this.stack.show(steps.filter(({ money }) => record.recharge >= money).length / steps.length);
    const rows = inOrder(steps, row => stepState(record, row));
    // The tips stop at the step's sum: 98 paid read 68/68 on one step and 98/128 on the next.
    this.content.showRows(rows, ActivityEveryDaySVItem1, (item, { money, reward }) => {
      const state = stepState(record, { money });
      item.setData({
        title: `累计充值${money}元`,
        tips: `${Math.min(record.recharge, money)}/${money}`,
        rewards: reward,
        state,
        way: '充值',
        // A step is named by its sum alone, so the claim passes 0 where the page of daily payments
        // passes the days.
        tapped: () =>
          state === TaskState.claimable
            ? takeReward(this._actId, money, 0)
            : sysData.sysFuncOpen.goHome(Functions.GOLD_SHOP),
      });
    });
  }
}
