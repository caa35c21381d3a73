/*
 * Shows the target gifts of one activity. init sets up listeners, countdown and first tab, and
 * then calls #refresh, which redraws lists and dots from the player's data whenever a record, the
 * day or a dot changes. The day's gift and the targets are both turned into a RewardOffer, so that
 * one list can sort and draw them together. Claims change nothing here directly.
 */
import type { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { showGifts } from '#features/activities/gifts';
import { takeReward } from '#features/activities/records';
import { activityRecord, secondsLeftIn } from '#state/activities';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { checkTask } from '#state/tables/task-conditions';
import { TaskState } from '#state/task-progress';
import { changeNumToK } from '#state/utils';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { ActivityEveryDaySVItem1, inOrder, type RewardOffer } from '#ui/activities/every-day-item';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { hasFreeGoods } from './dream-shop-view';
import { BUY, type TargetGiftTaskRow, TargetReward } from './rows';

/** A gift each day, rewards for targets, gifts for sale, and the dream shop. */
export class ActivityDreamsView extends ActivityViewObject {
  timeTxt = ref(Label);
  tabs = refs(Toggle);
  targetRed = ref(Node);
  shopRed = ref(Node);
  targets = ref(RowList);
  gifts = ref(RowList);

  override init(actId: number, button?: Component, opensItself?: boolean): void {
    // Comes first because the drawing works with _activityId and not with the argument.
    super.init(actId, button, opensItself);
    for (const event of ['ActivityRecordChange', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.#refresh, this);
    // Targets can be reached while it is open.
    watchDots(this, this.#refresh);
    countDown(this.timeTxt, () => secondsLeftIn(actId));
    this.tabs[0]!.checked = true;
    this.#refresh();
  }

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.TARGET_GIFT, this._activityId);
  }

  /**
   * An arrow function, so that watchDots can call it without losing this.
   */
  #refresh = (): void => {
    const { actDressData } = playerData;
    this.targetRed.active = actDressData.getRed();
    this.shopRed.active = hasFreeGoods();
    // The day's gift enters the list ahead of the targets; inOrder then arranges them all by
    // state.
    const offers = [this.#dayGift(), ...actDressData.tasks.map(row => this.#target(row))];
    const sorted = inOrder(offers, ({ state }) => state);
    this.targets.showRows(sorted, ActivityEveryDaySVItem1, (item, offer) => item.setData(offer));
    // The day's gift is taken out by its id, as it already stands among the targets. Without a
    // record the counts are empty.
    showGifts(this.gifts, {
      actId: this._activityId,
      gifts: actDressData.giftList.filter(id => id !== actDressData.dayGift?.id),
      buyOption: BUY,
      counts: this.#record?.buyGifts ?? {},
      kind: rechargeType.targetGift,
    });
  };

  #dayGift(): RewardOffer {
    // If no gift is set for the day, the entry still appears, with the default name and no
    // rewards.
    const { name = '每日好礼', rewards = [] } = playerData.actDressData.dayGift ?? {};
    return {
      title: name,
      tips: '每日一份',
      rewards,
      state: playerData.actDressData.getDayGiftRed() ? TaskState.claimable : TaskState.claimed,
      tapped: () => takeReward(this._activityId, TargetReward.day, 1),
    };
  }

  #target(row: TargetGiftTaskRow): RewardOffer {
    const { name: title, rewards, condition, jumpId } = row;
    // Progress is capped at what is needed, so 12 of 10 is shown as 10/10.
    const { cur, need } = checkTask(condition);
    const state = playerData.actDressData.stateOf(row);
    return {
      title,
      rewards,
      state,
      way: '前往',
      tips: `${changeNumToK(Math.min(cur, need), 0)}/${changeNumToK(need, 0)}`,
      // The state is the one found at this drawing, and a later change counts only after the next
      // #refresh. In any state but claimable, a tap goes to the place in jumpId, or closes the
      // page if there is none.
      tapped: () => {
        if (state === TaskState.claimable) return takeReward(this._activityId, TargetReward.task, row.id);
        return jumpId ? sysData.sysFuncOpen.goHome(jumpId) : this.close();
      },
    };
  }
}
