import type { ReplyOf } from '#messages/routes';
import { TaskState } from '#state/task-progress';

type PayRecord = ReplyOf<'connector.playerHandler.getRechargeInfo'>;

export function dayState({ day: reached = 0, list = [] }: PayRecord, day: number): TaskState {
  if (day > reached) return TaskState.running;
  return list.includes(day) ? TaskState.claimed : TaskState.claimable;
}

export function hasDayLeft({ day = 0, list = [] }: PayRecord, lastDay: number): boolean {
  return Array.from({ length: Math.min(day, lastDay) }, (_, i) => i + 1).some(each => !list.includes(each));
}

/** The first day whose reward the player has not taken. */
export function nextDay({ list = [] }: PayRecord): number {
  let day = 1;
  while (list.includes(day)) day++;
  return day;
}
