import { TaskState } from '#state/task-progress';
import { type SprintRecord, SprintTask, type SprintTaskRow } from './rows';
import type { SysActivityRankPromote } from './sys-activity-rank-promote';

/** The tasks of a round, and last what opens the next one. Nothing after the last round. */
function tasksOfRound(
  tables: SysActivityRankPromote,
  group: number,
  round: number,
): readonly SprintTaskRow[] {
  const [tasks] = tables.getTaskListByAid(group);
  const ends = tasks.flatMap(({ task }, i) => (task === SprintTask.openRound ? [i + 1] : []));
  return tasks.slice(ends[round - 2] ?? 0, ends[round - 1] ?? 0);
}

/** What counts in the round that is on: earlier ones have taken their share. */
export function reachedInRound(
  tables: SysActivityRankPromote,
  group: number,
  { round, condition }: SprintRecord,
): number {
  const costs = tables.roundAddCost.get(group);
  let reached = condition;
  for (let earlier = 1; earlier < round; earlier++) reached -= costs?.get(earlier) ?? 0;
  return Math.max(0, reached);
}

/** Of the tasks of the round and the gifts for nothing. All others are past or still to come. */
export function stateOf(tables: SysActivityRankPromote, row: SprintTaskRow, record: SprintRecord): TaskState {
  const { type, task, id, condition } = row;
  const isTaken = (taskId: number) => record.taskGets.includes(taskId);
  if (isTaken(id)) return TaskState.claimed;
  if (task === SprintTask.welfare) return TaskState.claimable;
  const round = tasksOfRound(tables, type, record.round);
  if (!round.includes(row)) return TaskState.running;
  const isReached =
    task === SprintTask.openRound
      ? round.every(each => each === row || isTaken(each.id))
      : reachedInRound(tables, type, record) >= condition;
  return isReached ? TaskState.claimable : TaskState.running;
}

/** What the player sees now: gifts for nothing, and the round that is on. After the last round it stays. */
export function shownTasks(tables: SysActivityRankPromote, group: number, round: number): SprintTaskRow[] {
  const [, rounds] = tables.getTaskListByAid(group);
  return [...tables.getTaskListByAidForFuli(group), ...tasksOfRound(tables, group, Math.min(round, rounds))];
}
