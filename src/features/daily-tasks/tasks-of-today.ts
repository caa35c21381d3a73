/*
 * Works out which tasks an activity sets today and how far the player is with each. Both depend on
 * the activity's day, counted from its opening time: group and day find the row of the table, day
 * and task id find a claim in the record.
 */
import type { TaskRow } from '#features/tasks/sys-codex';
import { activityRecord } from '#state/activities';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import { getActivityOpenDay } from '#state/utils';
import { claimKey } from './day-tasks';

const dayOf = (actId: number): number =>
  getActivityOpenDay(playerData.activityData.activityOpenTimeMap.get(actId) ?? 0);

/** None when the activity runs longer than its table. */
export function tasksOfToday(actId: number): TaskRow[] {
  const { sysActivity, sysActGeneric, sysCodex } = sysData;
  const [group = 0] = sysActivity.activityConfigs.get(actId)?.clientData ?? [];
  const ids = sysActGeneric.getActivityGenericDailyTaskRefByKey(claimKey(group, dayOf(actId)))?.task ?? [];
  // Ids without a row in the task table are dropped.
  return ids.flatMap(id => sysCodex.findById(id) ?? []);
}

/** A claim shows in the task's own status or in the activity's record, whichever has come first. */
export function progressIn(actId: number, task: TaskRow) {
  const progress = taskProgress(task, playerData.role.getTaskStatus(task.taskid));
  const { tasks = [] } = activityRecord(ACTIVITY_MODE_TYPE.DAILY_TASK, actId) ?? {};
  // The day is part of the key, as in `[1,23101]`, so a claim from another day does not count
  // today. Only the state is replaced; the numbers done and asked for stay.
  const isClaimed = tasks.includes(claimKey(dayOf(actId), task.taskid));
  return isClaimed ? { ...progress, state: TaskState.claimed } : progress;
}
