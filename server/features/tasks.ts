/*
 * Offers the first unfinished task of the main line, and pays for finished tasks. It also keeps
 * the task conditions that can be read off the player up to date: `begin` writes them directly,
 * and `answered` reports them through `reach`.
 */
import type { TaskRow } from '#features/tasks/sys-codex';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import { type Feature, refuse, serve } from '../feature';
import type { Player } from '../players';
import { tables } from '../tables';
import { beginTasks, endTasks, isTaskLeft, tasksOf } from '../tasks';

const WORN = 1;

/** What can be seen of the player at any time. */
const seen: [condition: TaskConditionType, value: (player: Player) => number][] = [
  [TaskConditionType.value_playerLevel, ({ info }) => info.level ?? 1],
  [TaskConditionType.value_boxLevel, ({ info }) => info.boxLevel ?? 1],
  [TaskConditionType.system_equipDress, ({ equips }) => equips.filter(({ slot }) => slot === WORN).length],
];

/**
 * In the order of the table, not of `ids`; unknown ids are left out.
 */
export const tasksByIds = (ids: readonly number[]): TaskRow[] =>
  tables.taskRef.filter(({ taskid }) => ids.includes(taskid));

/** The main line, and what all tasks have in common. */
export default {
  begin(player) {
    const values = seen.map(([condition, value]) => [condition, value(player)]);
    // Fresh values come last and win, while all other conditions keep their progress.
    player.info.taskConditions = { ...player.info.taskConditions, ...Object.fromEntries(values) };
  },
  answered(player, { reach }) {
    for (const [condition, value] of seen) reach(condition, value(player));
  },
  tasks(player) {
    const next = tables.taskRef.find(row => row.type === TaskType.main && isTaskLeft(player, row));
    return next ? [next] : [];
  },
  services: [
    serve('connector.playerHandler.taskFinish', (player, { taskId }) => {
      // Searches only the tasks that the player has now, so a later one of the main line is
      // refused.
      const task = tasksOf(player).find(({ taskid }) => taskid === taskId) ?? refuse('no such task');
      // Ends the task before `beginTasks` runs, since the next one is offered only when this one
      // is no longer left.
      const { taskStatus, rewards } = endTasks(player, [task]);
      return { taskStatus: { ...taskStatus, ...beginTasks(player) }, rewards };
    }),
  ],
} satisfies Feature;
