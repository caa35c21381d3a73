import { getConditionCategory, TaskConditionCategory, TaskConditionType } from '#state/public-def/tasks';
import { serverDay } from './areas';
import { contextOf } from './context';
import { refuse, type Task } from './feature';
import { giveAll } from './items';
import type { Player } from './players';

/** Progress by task id. */
export type Status = Record<number, number>;

const CLAIMED = -1;

/** These count from when the task is set; of all others the player's state itself is the progress. */
const isCounted = (condition: number) => getConditionCategory(condition) === TaskConditionCategory.alone;
/** These have a value for each key, which stands before the target. */
const isKeyed = (condition: number) => getConditionCategory(condition) === TaskConditionCategory.val2;

const targetOf = ({ eventConfig }: Task) => eventConfig.at(-1) ?? 0;

/** He has not taken its rewards. */
export const isTaskLeft = ({ info }: Player, { taskid }: Task) => info.taskStatus?.[taskid] !== CLAIMED;

/** All that is left for the player to do now, for any feature. */
export function tasksOf(player: Player): Task[] {
  const context = contextOf(player);
  return context.features
    .flatMap(feature => feature.tasks?.(player, context) ?? [])
    .filter(row => isTaskLeft(player, row));
}

/** How far the player is. */
export function reachedBy({ info }: Player, condition: number, key?: number): number {
  if (key === undefined) return info.taskConditions?.[condition] ?? 0;
  const known = info.task2Conditions?.find(({ type, records }) => type === condition && records?.[0] === key);
  return known?.records?.[1] ?? 0;
}

/** Whether the player has come as far as a condition of the tables asks, by the rules that the client has too. */
export function meets(player: Player, [kind = 0, ...values]: readonly number[]): boolean {
  const target = values.at(-1) ?? 0;
  switch (kind) {
    case TaskConditionType.system_open_day:
      return serverDay(player, contextOf(player)) >= target;
    case TaskConditionType.value_playerLevel:
      return (player.info.level ?? 1) >= target;
    case TaskConditionType.value_mainlineTask:
      return player.info.taskStatus?.[target] === CLAIMED;
    default:
      return reachedBy(player, kind, isKeyed(kind) ? values[0] : undefined) >= target;
  }
}

function setStatus({ info }: Player, changes: Status): Status {
  info.taskStatus = { ...info.taskStatus, ...changes };
  return changes;
}

/** Tasks that have not been set yet begin with what the player has reached already. */
function progressOf(player: Player, { taskid, eventConfig: [condition = 0, key] }: Task): number {
  const known = player.info.taskStatus?.[taskid];
  if (known !== undefined || isCounted(condition)) return known ?? 0;
  return reachedBy(player, condition, isKeyed(condition) ? key : undefined);
}

export const isTaskDone = (player: Player, row: Task) => progressOf(player, row) >= targetOf(row);

export function beginTasks(player: Player): Status {
  const fresh = tasksOf(player).filter(({ taskid }) => player.info.taskStatus?.[taskid] === undefined);
  return setStatus(player, Object.fromEntries(fresh.map(row => [row.taskid, progressOf(player, row)])));
}

/** Of tasks that come again, as those of each day do. They begin with the next login or `beginTasks`. */
export function forgetTasks({ info }: Player, rows: readonly Task[]): void {
  const ids = new Set(rows.map(({ taskid }) => String(taskid)));
  const left = Object.entries(info.taskStatus ?? {}).filter(([id]) => !ids.has(id));
  info.taskStatus = Object.fromEntries(left);
}

/** Their rewards, too, when the player has not taken them himself. */
export function endTasks(player: Player, rows: readonly Task[]) {
  const left = rows.filter(row => isTaskLeft(player, row));
  if (!left.every(row => isTaskDone(player, row))) refuse('not done yet');
  if (left.some(({ isLocked }) => isLocked)) refuse('not for this player yet');
  const taskStatus = setStatus(player, Object.fromEntries(left.map(({ taskid }) => [taskid, CLAIMED])));
  const rewards = giveAll(
    player,
    left.flatMap(({ rewards }) => rewards),
  );
  const context = contextOf(player);
  for (const row of left) for (const feature of context.features) feature.taskDone?.(player, row, context);
  return { taskStatus, rewards };
}

/** Notes how far the player is now, and gives what has changed by it. */
export function advance(player: Player, condition: number, value: number, key?: number) {
  const { info } = player;
  const by = value - reachedBy(player, condition, key);
  if (by === 0) return undefined;
  if (key === undefined) {
    info.taskConditions = { ...info.taskConditions, [condition]: value };
    return {
      taskStatus: advanceTasks(player, condition, value, by),
      conditionRecord: { [condition]: value },
    };
  }
  const record = { type: condition, records: [key, value] };
  const others = info.task2Conditions?.filter(
    ({ type, records }) => type !== condition || records?.[0] !== key,
  );
  info.task2Conditions = [...(others ?? []), record];
  return { taskStatus: advanceTasks(player, condition, value, by, key), type2Record: [record] };
}

function advanceTasks(player: Player, condition: number, value: number, by: number, key?: number): Status {
  const rows = tasksOf(player).filter(
    ({ eventConfig }) => eventConfig[0] === condition && (key === undefined || eventConfig[1] === key),
  );
  const now = ({ taskid }: Task) =>
    isCounted(condition) ? (player.info.taskStatus?.[taskid] ?? 0) + by : value;
  return setStatus(player, Object.fromEntries(rows.map(row => [row.taskid, now(row)])));
}
