import { serverDay } from '#server/areas';
import { contextOf } from '#server/context';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { DAY } from '#startup/game-calendar';
import type { FunctionOpenId } from '#state/public-def/functions';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';

/**
 * Takes the player as far as the function's row of `FunctionOpenRef` asks for, and his area to its day. A guild or a
 * running activity is for the test to bring about.
 */
export function unlock(player: Player, functionId: FunctionOpenId): void {
  const { info } = player;
  const row = tables.FunctionOpenRef.find(({ refId }) => refId === functionId);
  if (!row) throw new Error(`FunctionOpenRef has no row ${functionId}`);
  for (const [kind = 0, value = 0] of row.open ?? []) {
    if (kind === TaskConditionType.value_mainlineTask) finishTasks(info, value);
    else if (kind === TaskConditionType.value_playerLevel) info.level = Math.max(info.level ?? 1, value);
    else if (kind === TaskConditionType.value_boxLevel) info.boxLevel = Math.max(info.boxLevel ?? 1, value);
    else if (kind === TaskConditionType.system_open_day) ageArea(player, value);
    else {
      const reached = Math.max(info.taskConditions?.[kind] ?? 0, value);
      info.taskConditions = { ...info.taskConditions, [kind]: reached };
    }
  }
}

/** The player's area opened so early that this is its day at least. */
export function ageArea(player: Player, day: number): void {
  const context = contextOf(player);
  const area = context.areas.find(({ serverId }) => serverId === player.serverId)!;
  area.openDt -= Math.max(0, day - serverDay(player, context)) * DAY;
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
