/*
 * Runs a sprint whose tasks and gifts open day by day, with milestones for the number of tasks
 * finished. A run's record is shared by the whole: day tells how far it has come, while
 * taskReward, taskAll and buyRecord mark by id what has been done or taken. The renew step brings
 * the record to the present day and begins its tasks, option hands out what a player claims, and
 * goods sells the gifts that cost money. Claims check the record first and mark it before anything
 * is given, so that a second claim is refused.
 */
import type { SprintGift, SprintMilestone, SprintRecord } from '#features/merge-sprint/rows';
import { type Run, runsOf } from '#server/activities';
import { type Feature, refuse, type Task } from '#server/feature';
import { giveAll } from '#server/items';
import { tables } from '#server/tables';
import { beginTasks, endTasks, forgetTasks } from '#server/tasks';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';

const { TASK_ROUND_ACTIVITY } = ACTIVITY_MODE_TYPE;
type SprintRun = Run<SprintRecord>;

/** Those of all days up to this one. */
function tasksUntil(group: number, day: number): Task[] {
  // The type of a row is the day it opens on: on day 3 the rows of types 1 to 3 count. Without the
  // table there are no tasks.
  const rows = (tables.activityGeneric38TaskRef ?? []).filter(row => row.group === group && row.type <= day);
  const ids = new Set(rows.map(({ taskId }) => taskId));
  return tables.taskRef.filter(({ taskid }) => ids.has(taskid));
}

const milestonesOf = (group: number): SprintMilestone[] =>
  (tables.activityGeneric38AllTaskRef ?? []).filter(row => row.group === group);

function finishedOf({ player, group, day, record }: SprintRun): number {
  const { taskStatus = {} } = player.info;
  // A task counts once it is marked in the record or its progress has reached the last number of
  // eventConfig. With [5, 20] a progress of 20 is enough and 19 is not.
  return tasksUntil(group, day).filter(
    ({ taskid, eventConfig }) =>
      record.taskReward[taskid] || (taskStatus[taskid] ?? 0) >= (eventConfig.at(-1) ?? 0),
  ).length;
}

/** Refuses what the player cannot have now. */
function giftOf({ group, day, record, isOver }: SprintRun, id: number): SprintGift {
  const gift = tables.activityGeneric38GiftRef?.find(row => row.group === group && row.id === id);
  // A gift of a later day is refused just like an unknown one.
  if (!gift || gift.type > day) refuse('no such gift');
  if (isOver || record.buyRecord[id]) refuse('no more of it');
  return gift;
}

function claimTask({ player, group, day, context }: SprintRun, id: number) {
  const task = tasksUntil(group, day).find(({ taskid }) => taskid === id) ?? refuse('no such task');
  // Compared with undefined, since a progress of 0 belongs to a task that has begun.
  if (player.info.taskStatus?.[id] === undefined) refuse('not begun');
  const { taskStatus, rewards } = endTasks(player, [task]);
  // Only an id that endTasks hands back counts as ended now. The mark in taskReward is not set
  // here but in taskDone.
  if (!(id in taskStatus)) refuse('taken already');
  context.push('onTaskUpdate', { taskStatus });
  return { reward: rewards };
}

function claimMilestone(run: SprintRun, id: number) {
  const row = milestonesOf(run.group).find(each => each.id === id) ?? refuse('no such milestone');
  // Tasks of earlier days count too: with a condit of 10, nine finished tasks are refused and the
  // tenth opens the milestone, whatever day it came from.
  if (finishedOf(run) < row.condit || run.record.taskAll[id]) refuse('nothing to be taken');
  run.record.taskAll[id] = 1;
  return { reward: giveAll(run.player, row.rewards) };
}

function takeGift(run: SprintRun, id: number) {
  const gift = giftOf(run, id);
  // Gifts with a cost go through goods below, where the cost is the id of a row in the recharge
  // table.
  if (gift.cost > 0) refuse('it costs something');
  run.record.buyRecord[id] = 1;
  return { reward: giveAll(run.player, gift.rewards) };
}

/** Tasks and gifts for each day since the servers were merged. */
export default {
  activities: {
    [TASK_ROUND_ACTIVITY]: {
      begin: () => ({ day: 0, taskReward: {}, buyRecord: {}, taskAll: {} }),
      renew({ player, context, record, group, day }) {
        if (record.day === day) return;
        // Has to be read before day is overwritten, because 0 stands only in a record that was
        // never renewed. Tasks of later days are forgotten along with the first ones, hence the
        // infinite day.
        const isNew = record.day === 0;
        record.day = day;
        // Whoever has done them in an earlier run does them again.
        if (isNew) forgetTasks(player, tasksUntil(group, Number.POSITIVE_INFINITY));
        context.push('onTaskUpdate', { taskStatus: beginTasks(player) });
      },
      // The taskId carries the id of a task, a milestone or a gift, depending on opt.
      option(run, { opt, taskId = 0 }) {
        if (opt === 1) return claimTask(run, taskId);
        if (opt === 2) return claimMilestone(run, taskId);
        return opt === 3 ? takeGift(run, taskId) : refuse('nothing of the kind');
      },
    },
  },
  tasks: player =>
    runsOf(player, TASK_ROUND_ACTIVITY).flatMap(({ group, day, isOver }) =>
      isOver ? [] : tasksUntil(group, day),
    ),
  // The mark lets finishedOf count the task without looking at its progress any more.
  taskDone(player, { taskid }) {
    for (const { record, group, day } of runsOf(player, TASK_ROUND_ACTIVITY))
      if (tasksUntil(group, day).some(task => task.taskid === taskid)) record.taskReward[taskid] = 1;
  },
  goods: {
    [rechargeType.task7Gift]: {
      // Here typeIdEx names the activity and typeId the gift. The checks of giftOf run before a
      // price is told, so a gift already bought gets none.
      price(player, { typeId, typeIdEx }) {
        const run = runsOf(player, TASK_ROUND_ACTIVITY).find(({ row }) => row.id === typeIdEx);
        const { cost } = run ? giftOf(run, typeId) : refuse('no such activity runs');
        return tables.recharge.find(({ id }) => id === cost) ?? refuse('not for money');
      },
      deliver(player, { typeId, typeIdEx, orderedAt }) {
        // The activity may have ended since, and even begun anew.
        const run = runsOf(player, TASK_ROUND_ACTIVITY, orderedAt).find(({ row }) => row.id === typeIdEx);
        // The rewards are handed out even if no run is found; there is then just no record to
        // mark.
        if (run) run.record.buyRecord[typeId] = 1;
        return giveAll(player, tables.activityGeneric38GiftRef!.find(({ id }) => id === typeId)!.rewards);
      },
    },
  },
} satisfies Feature;
