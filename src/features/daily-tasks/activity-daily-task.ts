/*
 * Lists the tasks that an activity sets for today, and lets the player claim the finished ones or
 * go where the others are done. The rows are worked out from the day's tasks and their progress,
 * again on each TaskUpdate and after a claim. A claim also renews the activity's record and that
 * of a war order running beside it, so that both show what it brought.
 */
import { ref } from '#engine/refs';
import { runningMembersOf } from '#features/activities/activity-list-data';
import { finishTask } from '#features/tasks/finish-task';
import { showWay } from '#features/tasks/show-way';
import type { TaskRow } from '#features/tasks/sys-codex';
import { activityRecord, renewActivity } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { TaskState } from '#state/task-progress';
import { showCommonReward } from '#state/utils';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import { TimedPage } from '#ui/activities/timed-page';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { progressIn, tasksOfToday } from './tasks-of-today';

/** Today's tasks of an activity. */
export class ActivityDailyTask extends TimedPage {
  content = ref(RowList);

  override onLoad(): void {
    super.onLoad();
    overallEventTarget.on('TaskUpdate', this.refresh, this);
  }

  override refresh(): void {
    // Until the record is there, the list is left as it is.
    if (!activityRecord(ACTIVITY_MODE_TYPE.DAILY_TASK, this._actId)) return;
    const rows = inOrder(tasksOfToday(this._actId), task => progressIn(this._actId, task).state);
    this.content.showRows(rows, ActivityEveryDaySVItem1, (row, task) => {
      const { state, done, target } = progressIn(this._actId, task);
      const { name: title, rewards, gobuttonListid, guide } = task;
      row.setData({
        title,
        rewards,
        state,
        tips: `${done}/${target}`,
        way: gobuttonListid || guide ? '前往' : '',
        // The tap acts on the state from the time of drawing, so a row has to be drawn again
        // before it can do something else.
        tapped: () => (state === TaskState.claimable ? this.#claim(task) : this.#showWay(task)),
      });
    });
  }

  async #claim({ taskid }: TaskRow): Promise<void> {
    const reply = await finishTask(taskid);
    // Without a reply nothing is renewed and the task can be claimed again.
    if (!reply) return;
    renewActivity(this._actId);
    this.#renewWarOrder();
    showCommonReward(reply.rewards ?? []);
    // The page may have been closed while the answer was on its way. The renewals and the reward
    // do not depend on it, only the drawing does.
    if (this.valid) this.refresh();
  }

  /** Tasks bring points for the war order that stands beside them. */
  #renewWarOrder(): void {
    const { activityMap } = playerData.activityData;
    // If several war orders run under the same parent, the last in the list is renewed; if none
    // does, nothing happens.
    const order = runningMembersOf(this._parentActId).findLast(
      id => activityMap.get(id)?.actType === ACTIVITY_MODE_TYPE.ZHANLING,
    );
    if (order) renewActivity(order);
  }

  #showWay(task: TaskRow): void {
    showWay(task, () => viewManage.closeAllView());
  }
}
