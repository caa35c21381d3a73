/*
 * Works out how far the player is with a row of the rebate. The chosen tab decides which progress
 * counts and which list of taken rows is read, and record and tab go through both functions
 * unchanged.
 */
import type { ExpenseRow } from '#features/activities/rows';
import type { ConsumeInfo } from '#features/activities/sys-activity';
import { TaskState } from '#state/task-progress';

/** The tabs, and what a claim names. */
export const ConsumeType = { DAY: 1, TOTAL: 2 } as const;
export type ConsumeType = (typeof ConsumeType)[keyof typeof ConsumeType];

/** How far the player is there. */
export const reachedOf = ({ gapday, recharge }: ConsumeInfo, type: ConsumeType): number =>
  type === ConsumeType.DAY ? gapday : recharge;

export function stepState(
  record: ConsumeInfo,
  type: ConsumeType,
  { index, condition }: Pick<ExpenseRow, 'index' | 'condition'>,
): TaskState {
  const taken = type === ConsumeType.DAY ? record.taskday : record.taskrecharge;
  // Asked first, since a taken row still meets its condition.
  if (taken.includes(index)) return TaskState.claimed;
  // With a gapday of 3, a day row of condition 3 is claimable and one of 4 still runs.
  return reachedOf(record, type) >= condition ? TaskState.claimable : TaskState.running;
}
