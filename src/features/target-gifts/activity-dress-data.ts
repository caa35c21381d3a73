/*
 * Keeps the id of the running activity and works out from it whether it is open, how far each
 * target has come and whether a red dot is due. Record, end time and targets are looked up by
 * curActId on each read, so setCurActId has to come first. A dot is told only while the activity
 * is open.
 */
import { isFree } from '#features/activities/gift-rules';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { checkTask } from '#state/tables/task-conditions';
import { TaskState } from '#state/task-progress';
import { getSecond } from '#state/utils';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { isDayGiftLeft, type TargetGiftTaskRow } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    actDressData: ActivityDressData;
  }
}

/** The activity with gifts for what the player reaches. */
export class ActivityDressData {
  /** The one that runs, 0 for none. */
  curActId = 0;

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.TARGET_GIFT, this.curActId);
  }

  get dayreward(): number {
    return this.#record?.dayreward ?? 0;
  }
  get taskList(): readonly number[] {
    return this.#record?.taskList ?? [];
  }
  get giftList(): readonly number[] {
    return this.#record?.giftList ?? [];
  }

  /** What the player gets each day. */
  get dayGift(): ShopRow | undefined {
    return this.giftList.flatMap(id => sysData.sysShop.findByIdShopRef(id) ?? []).find(isFree);
  }

  setCurActId(actId: number): void {
    this.curActId = actId;
    if (!this.isOpen()) return;
    // The dot waits for the reply: without a record dayreward reads as 0, which counts as a gift
    // still to be taken.
    void gameApi.activityApi.requestActivityData(actId).then(record => {
      if (record) this.emitRedChange();
    });
  }

  emitRedChange(): void {
    if (!this.isOpen()) return;
    tellActivityRed(this.curActId, this.getRed());
  }

  isOpen(): boolean {
    // An id without an end time gets 0 and so counts as closed.
    return (playerData.activityData.activityTimeMap.get(this.curActId) ?? 0) > getSecond();
  }

  get tasks(): TargetGiftTaskRow[] {
    // The first element of clientData is the group; without a config it is undefined, and
    // getCfgByGroup then takes group 0.
    const [group] = sysData.sysActivity.activityConfigs.get(this.curActId)?.clientData ?? [];
    return sysData.sysActDreams.getCfgByGroup(group);
  }

  stateOf({ id, condition }: TargetGiftTaskRow): TaskState {
    // Asked before the condition, as a target whose condition still holds would otherwise become
    // claimable again after its reward was taken.
    if (this.taskList.includes(id)) return TaskState.claimed;
    return checkTask(condition).finish ? TaskState.claimable : TaskState.running;
  }

  getRed(): boolean {
    return this.getDayGiftRed() || this.getTaskRed();
  }

  getDayGiftRed(): boolean {
    return isDayGiftLeft(this.dayreward, getSecond());
  }

  getTaskRed(): boolean {
    return this.tasks.some(row => this.stateOf(row) === TaskState.claimable);
  }
}
