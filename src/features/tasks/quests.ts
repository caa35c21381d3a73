import { playerData } from '#state/player-data';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { checkTask, conditionsOf } from '#state/tables/task-conditions';
import { TaskState, taskProgress } from '#state/task-progress';
import type { TaskRow } from './sys-codex';

/** Tasks that come again, and the chests for the points that they bring. */
export interface Round {
  tasks: TaskType;
  chests: TaskType;
  /** Where the role has its points. */
  points: TaskConditionType;
}

export const rounds = {
  day: { tasks: TaskType.daily, chests: TaskType.dailyActive, points: TaskConditionType.total_activeCoin },
  week: { tasks: TaskType.week, chests: TaskType.weekActive, points: TaskConditionType.total_activeWeekCoin },
} as const satisfies Record<string, Round>;

export const rowsOf = (type: TaskType): readonly TaskRow[] => sysData.sysCodex.getTaskArray(type) ?? [];

export const stateOf = (task: TaskRow): TaskState =>
  taskProgress(task, playerData.role.getTaskStatus(task.taskid)).state;

const isClaimable = (task: TaskRow) => stateOf(task) === TaskState.claimable;

/** What can be claimed first, what has been claimed last. */
export function inOrder(tasks: readonly TaskRow[]): TaskRow[] {
  const order = [TaskState.claimable, TaskState.running, TaskState.claimed];
  return order.flatMap(state => tasks.filter(task => stateOf(task) === state));
}

/** Of each chain the one that the player is at. */
export function currentAchievements(): TaskRow[] {
  const { sysCodex } = sysData;
  const shown = new Map(sysCodex.getAchievementTaskStartList().map(first => [first.taskid, first]));
  // Numbers as keys come in their order.
  for (const id of Object.keys(playerData.role.taskStatus).map(Number)) {
    const row = sysCodex.findById(id);
    if (row?.type !== TaskType.achievement) continue;
    const start = sysCodex.getAchievementTaskStart(id);
    if (start) shown.set(start.taskid, row);
  }
  return [...shown.values()]
    .filter(({ condition }) => {
      const [first = []] = conditionsOf(condition);
      return first.length === 0 || checkTask(first).finish;
    })
    .sort((a, b) => a.taskid - b.taskid);
}

const hasReward = ({ tasks, chests }: Round) => [...rowsOf(tasks), ...rowsOf(chests)].some(isClaimable);

/** Something waits there. */
export const questReds = () => ({
  quest: hasReward(rounds.day),
  questWeek: hasReward(rounds.week),
  questAchievement: currentAchievements().some(isClaimable),
});
