/*
 * Works out the state of a sprint from three sources: the table rows of its group, the player's
 * task progress and the record of what he has taken. The lists of tasks and gifts are filtered by
 * day first, then each row is checked against the record. The red points and the count for
 * milestones build on these same steps, so they follow a new record or a new day without a state
 * of their own.
 */
import { activityRecord, groupOf } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import { getActivityOpenDay1 } from '#state/utils';
import type { SprintGift, SprintRecord, SprintTask } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    actMSSprintData: ActivityMSSprintData;
  }
}

/** Days since the servers were merged: the sprint begins with that. */
export const getServerMergeDay = (actId: number): number => getActivityOpenDay1(actId);

/** Which tasks, gifts and milestones of a sprint the player has taken, and which wait for him. */
export class ActivityMSSprintData {
  getSprintData(actId: number): SprintRecord | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.TASK_ROUND_ACTIVITY, actId);
  }

  /**
   * Replaces the whole record of this activity; nothing of the earlier one is merged in.
   */
  setSprintData(actId: number, record: SprintRecord): void {
    playerData.actAlchemyData[actId] = record;
  }

  /** Of one day, or of all that have begun. */
  tasksOf(actId: number, day?: number): readonly SprintTask[] {
    // A group without rows gives an empty list, not an error.
    const tasks = sysData.sysActGeneric.activityGeneric38TaskGroupMap.get(groupOf(actId)) ?? [];
    return tasks.filter(({ type }) => this.#isShown(actId, type, day));
  }

  giftsOf(actId: number, day?: number): readonly SprintGift[] {
    const gifts = sysData.sysActGeneric.activityGeneric38GiftGroupMap.get(groupOf(actId)) ?? [];
    return gifts.filter(({ type }) => this.#isShown(actId, type, day));
  }

  /**
   * On merge day 2 a call without a day lets types 1 and 2 through. A given day is matched
   * exactly, even if it has not begun, so callers have to check for that themselves.
   */
  #isShown(actId: number, type: number, day: number | undefined): boolean {
    return day === undefined ? type <= getServerMergeDay(actId) : type === day;
  }

  /**
   * The record comes first: a task that has been taken is claimed whatever its progress says.
   * Next, a task of a later day is held at running, which keeps it from being claimable early.
   */
  getMSSprintTaskProcess(actId: number, { taskId, type, eventConfig }: SprintTask) {
    const progress = taskProgress({ eventConfig }, playerData.role.getTaskStatus(taskId));
    if (this.getSprintData(actId)?.taskReward[taskId]) return { ...progress, state: TaskState.claimed };
    // What is for later days has not begun.
    return type > getServerMergeDay(actId) ? { ...progress, state: TaskState.running } : progress;
  }

  /**
   * Claimable tasks count as finished too, so a milestone can be reached before the rewards of its
   * tasks are fetched.
   */
  getAllTaskFinshStatus(actId: number): { total: number; finish: number } {
    const tasks = this.tasksOf(actId);
    const isDone = (task: SprintTask) => this.getMSSprintTaskProcess(actId, task).state !== TaskState.running;
    return { total: tasks.length, finish: tasks.filter(isDone).length };
  }

  getMSSprintTaskAllRewardIsGet(milestone: number, actId: number): boolean {
    return this.getSprintData(actId)?.taskAll[milestone] === 1;
  }

  isGiftTaken(gift: number, actId: number): boolean {
    return this.getSprintData(actId)?.buyRecord[gift] === 1;
  }

  // Red points, of all days or of one

  checkMSSprintTaskRed(actId: number, day?: number): boolean {
    return this.tasksOf(actId, day).some(
      task => this.getMSSprintTaskProcess(actId, task).state === TaskState.claimable,
    );
  }

  /** Only what costs nothing. */
  checkMSSprintGiftRed(actId: number, day?: number): boolean {
    // The day is compared again here because giftsOf with a given day also returns gifts that have
    // not begun.
    return this.giftsOf(actId, day).some(
      ({ id, cost, type }) => cost === 0 && type <= getServerMergeDay(actId) && !this.isGiftTaken(id, actId),
    );
  }

  /**
   * With 7 finished tasks, milestones at 3 and 7 raise the point until both are taken; one at 11
   * does not.
   */
  checkMSSprintTotalTaskRed(actId: number): boolean {
    const { finish } = this.getAllTaskFinshStatus(actId);
    return sysData.sysActGeneric
      .getMSSprintRangeTaskInfo(groupOf(actId))
      .some(({ id, condit }) => condit <= finish && !this.getMSSprintTaskAllRewardIsGet(id, actId));
  }

  /** All tasks of the day have been done and rewarded. */
  checkTodayNothingCanDo(actId: number, day: number): boolean {
    // A day without tasks answers true, as every does for an empty list.
    return this.tasksOf(actId, day).every(
      task => this.getMSSprintTaskProcess(actId, task).state === TaskState.claimed,
    );
  }
}
