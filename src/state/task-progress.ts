import { TaskConditionType } from './public-def/tasks';

export const TaskState = { running: 0, claimable: 1, claimed: 2 } as const;
export type TaskState = (typeof TaskState)[keyof typeof TaskState];

interface Task {
  /** A `TaskConditionType` first, the target last. */
  eventConfig: readonly number[];
}

const CLAIMED = -1;
/** Conditions name stages by their ids; players count them from 1. */
const BEFORE_FIRST_STAGE = 10_000;

/** How far a task is, in numbers that players understand. `status` is what the role's task store holds. */
export function taskProgress({ eventConfig }: Task, status: number) {
  const goal = eventConfig.at(-1) ?? 0;
  const isDone = status === CLAIMED || status >= goal;
  const start = eventConfig[0] === TaskConditionType.value_stagePass ? BEFORE_FIRST_STAGE : 0;
  const target = goal - start;
  const done = isDone ? target : Math.max(0, status - start);
  const state = status === CLAIMED ? TaskState.claimed : isDone ? TaskState.claimable : TaskState.running;
  return { state, done, target };
}
