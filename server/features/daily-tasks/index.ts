import { claimKey } from '#features/daily-tasks/day-tasks';
import { runsOf } from '#server/activities';
import type { Feature, Task } from '#server/feature';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { beginTasks, forgetTasks } from '#server/tasks';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';

const { DAILY_TASK } = ACTIVITY_MODE_TYPE;

function tasksOfDay(group: number, day: number): Task[] {
  const row = tables.activityGenericDailyTaskRef?.find(each => each.group === group && each.day === day);
  return tables.taskRef.filter(({ taskid }) => row?.task.includes(taskid));
}

const tasksOfToday = (player: Player): Task[] =>
  runsOf(player, DAILY_TASK).flatMap(({ group, day, isOver }) => (isOver ? [] : tasksOfDay(group, day)));

/** Tasks that an activity sets for each of its days. They are done and rewarded as all tasks are. */
export default {
  activities: {
    [DAILY_TASK]: {
      begin: () => ({ day: 0, tasks: [] }),
      renew({ player, record, group, day }) {
        if (record.day === day) return;
        record.day = day;
        // Whoever has done them in an earlier week does them again.
        forgetTasks(player, tasksOfDay(group, day));
      },
      isRed: ({ player, group, day }) =>
        tasksOfDay(group, day).some(({ taskid, eventConfig }) => {
          const status = player.info.taskStatus?.[taskid] ?? 0;
          return status >= (eventConfig.at(-1) ?? 0);
        }),
    },
  },
  tasks: tasksOfToday,
  /** With a new day all tasks begin by themselves; these may also come with an activity that has just opened. */
  answered(player, { push }) {
    const isNew = ({ taskid }: Task) => player.info.taskStatus?.[taskid] === undefined;
    if (tasksOfToday(player).some(isNew)) push('onTaskUpdate', { taskStatus: beginTasks(player) });
  },
  taskDone(player, { taskid }) {
    const run = runsOf(player, DAILY_TASK).find(({ group, day }) =>
      tasksOfDay(group, day).some(task => task.taskid === taskid),
    );
    run?.record.tasks.push(claimKey(run.day, taskid));
  },
} satisfies Feature;
