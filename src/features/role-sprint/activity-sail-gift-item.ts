/*
 * Shows one gift of the activity and lets the player take it or go to the place its row names. The
 * page hands over a row and itself through setData; updateData then derives what is visible from
 * the shared actSailData, and runs again on a PushActivityDetail event. A tap on the gift asks the
 * server, stores the answer in actSailData and only then redraws the page's marks and the item.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { winByOption } from '#features/activities/records';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { getSecond, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import type { SailRecord, SailTaskRow } from './rows';

/** A gift, and the way to it. */
export class ActivitySailGiftItem extends Component {
  btn_goto = ref(Node);
  btn_gift = ref(Node);
  btn_aready = ref(Node);
  lb_tit = ref(Label);
  /** How many are left. */
  lb_des = ref(RichText);
  content = ref(Node);
  #row: SailTaskRow | null = null;
  #page: { setRed(): void } | null = null;

  override onLoad(): void {
    overallEventTarget.on('PushActivityDetail', this.updateData, this);
  }

  setData(row: SailTaskRow, page: { setRed(): void }): void {
    this.#row = row;
    this.#page = page;
    this.lb_tit.text = row.name;
    PropItem.showItems(this.content, row.reward);
    this.updateData();
  }

  updateData = (): void => {
    const row = this.#row;
    // The event can arrive before setData has given a row.
    if (!row) return;
    const { actSailData } = playerData;
    // With a max of 100 and 1 player counted this shows 99; a gift without a limit gets an empty
    // text below.
    const left = `剩余名额：<color=#9d3634>${actSailData.leftOf(row)}</color>`;
    this.lb_des.text = row.max > 0 ? left : '';
    const state = actSailData.stateOf(row);
    // stateOf returns one of these three states, so exactly one of the buttons shows.
    this.btn_aready.active = state === TaskState.claimed;
    this.btn_gift.active = state === TaskState.claimable;
    this.btn_goto.active = state === TaskState.running;
    this.setRed();
  };

  setRed(): void {
    if (this.btn_gift.active) showRedPoint(this.btn_gift, playerData.actSailData.endTime > getSecond());
  }

  onClickGoto(): void {
    if (this.#row) sysData.sysFuncOpen.goHome(this.#row.jumpId);
  }

  async onClickGift(): Promise<void> {
    const row = this.#row;
    const { actSailData } = playerData;
    if (!row) return;
    if (actSailData.endTime <= getSecond()) {
      viewManage.showTips('活动已结束');
      return;
    }
    const reply: Partial<SailRecord> | undefined = await winByOption(actSailData.activityId, {
      index: row.id,
    });
    if (!reply) return;
    // Stored even when the item was destroyed during the request; only the drawing below needs it
    // alive.
    if (reply.rewardrecord) actSailData.rewardRecord = reply.rewardrecord;
    if (this.valid) {
      this.#page?.setRed();
      this.updateData();
    }
    tellRed(RedPointType.homeEnter);
  }
}
