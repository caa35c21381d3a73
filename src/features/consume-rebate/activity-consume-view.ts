/*
 * Shows the steps of a recharge activity on two tabs, one counting days with payments and one
 * their sum, and lets the player claim rewards. Opening picks a tab, and from then on tab taps and
 * changes of the activity record lead to the same refresh. That refresh reads the record anew and
 * derives red points, progress and rows from it, with #type as the only state kept between calls.
 */
import type { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { takeReward } from '#features/activities/records';
import { groupsOf } from '#features/activities/rows';
import { activityRecord, secondsLeftIn } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { openHelpWindow } from '#state/utils';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import { CoinStack } from '#ui/kit/coin-stack';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { ConsumeType, reachedOf, stepState } from './steps';

const texts = {
  [ConsumeType.DAY]: {
    title: (days: number) => `累计充值${days}天`,
    reached: (days: number) => `已充值${days}天`,
  },
  [ConsumeType.TOTAL]: {
    title: (sum: number) => `累计充值${sum}元`,
    reached: (sum: number) => `已充值${sum}元`,
  },
};

/** What the payments of some days bring back: by their number on one tab, by their sum on the other. */
export class ActivityConsumeView extends ActivityViewObject {
  timeTxt = ref(Label);
  reachedTxt = ref(Label);
  steps = ref(RowList);
  stack = ref(CoinStack);
  tabs = refs(Toggle);
  dayRed = ref(Node);
  totalRed = ref(Node);
  #type: ConsumeType = ConsumeType.DAY;

  override init(actId: number, button?: Component, opensItself?: boolean): void {
    super.init(actId, button, opensItself);
    overallEventTarget.on('ActivityRecordChange', this.#refresh, this);
    // The view closes itself when the activity's time has run out.
    countDown(
      this.timeTxt,
      () => secondsLeftIn(actId),
      undefined,
      () => this.close(),
    );
    const { day, total } = this.#reds();
    // Opens on the sum only if something waits there and nothing waits on the days; with both or
    // neither waiting, the days come first.
    this.#select(total && !day ? ConsumeType.TOTAL : ConsumeType.DAY);
  }

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.RECHARGE, this._activityId);
  }

  #reds() {
    return sysData.sysActivity.checkActvitiyConsumeRedPoint(this.#record, this._activityId);
  }

  onclickTab(_event: unknown, type: string): void {
    this.#select(type === '2' ? ConsumeType.TOTAL : ConsumeType.DAY);
    // Done on a tab tap and not in #refresh, so that a claimed reward does not throw the list back
    // to its top.
    this.steps.scrollToTop();
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.activity_consume);
  }

  #select(type: ConsumeType): void {
    this.#type = type;
    // Types count from 1 and tabs from 0. The type is set before this, because the refresh that
    // follows reads it.
    this.tabs[type - 1]!.checked = true;
    this.#refresh();
  }

  /**
   * An arrow function in a field, so that it keeps its this when it is handed over as a listener.
   */
  #refresh = (): void => {
    const record = this.#record;
    // Without a record there is nothing to measure by, so the view stays as it is.
    if (!record) return;
    const { day, total } = this.#reds();
    this.dayRed.active = day;
    this.totalRed.active = total;
    const type = this.#type;
    const reached = reachedOf(record, type);
    this.reachedTxt.text = texts[type].reached(reached);
    const { sysActivity, sysFuncOpen } = sysData;
    const table =
      type === ConsumeType.DAY
        ? sysActivity.activityDayConsumeConfigs
        : sysActivity.activityTotalConsumeConfigs;
    const groups = groupsOf(sysActivity.activityConfigs.get(this._activityId));
    // A group without rows in this table adds nothing.
    const rows = groups.flatMap(group => table.get(group) ?? []);
    // The stack shows the share of steps reached, not of money or days: with two of six conditions
    // met it is filled to a third.
    this.stack.show(rows.filter(({ condition }) => reached >= condition).length / rows.length);
    const sorted = inOrder(rows, row => stepState(record, type, row));
    this.steps.showRows(sorted, ActivityEveryDaySVItem1, (item, row) => {
      const state = stepState(record, type, row);
      // Progress is capped at the condition: with 50 reached, a step of 30 shows 30/30 and one of
      // 68 shows 50/68.
      item.setData({
        title: texts[type].title(row.condition),
        tips: `${Math.min(reached, row.condition)}/${row.condition}`,
        rewards: row.reward,
        state,
        way: '充值',
        // Uses the state from the time of drawing; a change of the record redraws the rows and
        // renews it. A step that is not claimable leads to the shop.
        tapped: () =>
          state === TaskState.claimable
            ? takeReward(this._activityId, type, row.index)
            : sysFuncOpen.goHome(Functions.GOLD_SHOP),
      });
    });
  };
}
