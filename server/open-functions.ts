import type { PlayerInfo } from '#messages/records/player-info';
import type { FunctionOpenId } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';
import { serverDay } from './areas';
import { contextOf } from './context';
import { refuse } from './feature';
import type { Player } from './players';
import { tables } from './tables';

const DONE = -1;

/** A player, or just the record of an imagined one, for whom every day has come. */
type Somebody = Player | { info: PlayerInfo };

/** Whether the player has come as far as a condition of `FunctionOpenRef` asks for. */
function holds(player: Somebody, [kind = 0, value = 0]: readonly number[]): boolean {
  const { info } = player;
  if (kind === TaskConditionType.system_open_day)
    return !('id' in player) || serverDay(player, contextOf(player)) >= value;
  if (kind === TaskConditionType.value_playerLevel) return (info.level ?? 1) >= value;
  if (kind === TaskConditionType.value_boxLevel) return (info.boxLevel ?? 1) >= value;
  if (kind === TaskConditionType.value_mainlineTask) return info.taskStatus?.[value] === DONE;
  return (info.taskConditions?.[kind] ?? 0) >= value;
}

export function isOpenTo(player: Somebody, functionId: FunctionOpenId): boolean {
  const row = tables.FunctionOpenRef.find(({ refId }) => refId === functionId);
  return row?.open?.every(condition => holds(player, condition)) ?? false;
}

/** Refuses what belongs to a function that is still closed to the player. */
export function needOpen(player: Player, functionId: FunctionOpenId): void {
  if (!isOpenTo(player, functionId)) refuse('the function is closed');
}
