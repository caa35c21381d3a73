import type { TaskRow } from '#features/tasks/sys-codex';
import { playerData } from '#state/player-data';
import { TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { checkTask } from '#state/tables/task-conditions';
import { TaskState } from '#state/task-progress';

const CLAIMED = -1;

/** What the player gets for the time that he spends in the game each day. */
export const onlineTasks = (): readonly TaskRow[] => sysData.sysCodex.getTaskArray(TaskType.online) ?? [];

export function stateOf({ taskid, eventConfig }: TaskRow): TaskState {
  if (playerData.role.getTaskStatus(taskid) === CLAIMED) return TaskState.claimed;
  return checkTask(eventConfig).finish ? TaskState.claimable : TaskState.running;
}
