import type { Player } from '#server/players';
import { tables } from '#server/tables';
import type { FunctionOpenId } from '#state/public-def/functions';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';

/**
 * Takes the player as far as the function's row of `FunctionOpenRef` asks for. A day of the server, a guild or a running
 * activity is for the test to bring about.
 */
export function unlock({ info }: Player, functionId: FunctionOpenId): void {
  const row = tables.FunctionOpenRef.find(({ refId }) => refId === functionId);
  if (!row) throw new Error(`FunctionOpenRef has no row ${functionId}`);
  for (const [kind = 0, value = 0] of row.open ?? []) {
    if (kind === TaskConditionType.value_mainlineTask) finishTasks(info, value);
    else if (kind === TaskConditionType.value_playerLevel) info.level = Math.max(info.level ?? 1, value);
    else if (kind === TaskConditionType.value_boxLevel) info.boxLevel = Math.max(info.boxLevel ?? 1, value);
    else info.taskConditions = { ...info.taskConditions, [kind]: value };
  }
}

/** So far that only what he lacks or has done can be in his way. */
export function unlockAll(player: Player): void {
  for (const { refId } of tables.FunctionOpenRef) unlock(player, refId);
}

/** The tasks of the main line, up to one of them. */
function finishTasks(info: Player['info'], last: number): void {
  const done = tables.taskRef.filter(({ type, taskid }) => type === TaskType.main && taskid <= last);
  info.taskStatus = { ...info.taskStatus, ...Object.fromEntries(done.map(({ taskid }) => [taskid, -1])) };
}
