import type { TaskRow } from '#features/tasks/sys-codex';
import { type Feature, refuse, serve, type Task } from '#server/feature';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { beginTasks, endTasks, isTaskDone, isTaskLeft, tasksOf } from '#server/tasks';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';

const WORN = 1;
/** Up to this one each task of the main line teaches something, and is taken by itself. */
const LAST_LESSON = 14;

/** What can be seen of the player at any time. */
const seen: [condition: TaskConditionType, value: (player: Player) => number][] = [
  [TaskConditionType.value_playerLevel, ({ info }) => info.level ?? 1],
  [TaskConditionType.value_boxLevel, ({ info }) => info.boxLevel ?? 1],
  [TaskConditionType.system_equipDress, ({ equips }) => equips.filter(({ slot }) => slot === WORN).length],
];

export const tasksByIds = (ids: readonly number[]): TaskRow[] =>
  tables.taskRef.filter(({ taskid }) => ids.includes(taskid));

const mainLine = tables.taskRef.filter(({ type }) => type === TaskType.main);

/** Whoever is faster than the main line takes all at once that he has done already, and his next task lies ahead. */
function takenWith(task: Task, player: Player): Task[] {
  const [first, ...later] = mainLine.filter(row => isTaskLeft(player, row));
  if (task !== first || task.taskid <= LAST_LESSON) return [task];
  const ahead = later.findIndex(row => !isTaskDone(player, row));
  return [task, ...(ahead < 0 ? later : later.slice(0, ahead))];
}

/** The main line, and what all tasks have in common. */
export default {
  begin(player) {
    const values = seen.map(([condition, value]) => [condition, value(player)]);
    player.info.taskConditions = { ...player.info.taskConditions, ...Object.fromEntries(values) };
  },
  answered(player, { reach }) {
    for (const [condition, value] of seen) reach(condition, value(player));
  },
  tasks(player) {
    const next = mainLine.find(row => isTaskLeft(player, row));
    return next ? [next] : [];
  },
  services: [
    serve('connector.playerHandler.taskFinish', (player, { taskId }) => {
      const task = tasksOf(player).find(({ taskid }) => taskid === taskId) ?? refuse('no such task');
      const { taskStatus, rewards } = endTasks(player, takenWith(task, player));
      return { taskStatus: { ...taskStatus, ...beginTasks(player) }, rewards };
    }),
  ],
} satisfies Feature;
