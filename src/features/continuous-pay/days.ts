import type { ReplyOf } from '#messages/routes';
import { TaskState } from '#state/task-progress';

type PayRecord = ReplyOf<'connector.playerHandler.getRechargeInfo'>;

export function dayState({ day: reached = 0, list = [] }: PayRecord, day: number): TaskState {
  if (day > reached) return TaskState.running;
  return list.includes(day) ? TaskState.claimed : TaskState.claimable;
}

/** The first of these days whose reward the player has not taken. */
export const nextDay = ({ list = [] }: PayRecord, days: readonly number[]): number | undefined =>
  days.find(day => !list.includes(day));
