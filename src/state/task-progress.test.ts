/*
 * Checks how a stored status becomes a state and a count that players can read, for an ordinary
 * condition and for stages.
 */
import { expect, test } from 'vitest';
import { TaskConditionType } from './public-def/tasks';
import { TaskState, taskProgress } from './task-progress';

const { alone_openBox, value_stagePass } = TaskConditionType;
const { running, claimable, claimed } = TaskState;

// A status of 9 is capped at the target 5, and -1 shows the full target. Stage 10_002 of 10_003
// becomes 2 of 3.
test.each<
  [kind: number, target: number, status: number, expected: [state: number, done: number, target: number]]
>([
  [alone_openBox, 5, 0, [running, 0, 5]],
  [alone_openBox, 5, 5, [claimable, 5, 5]],
  [alone_openBox, 5, 9, [claimable, 5, 5]],
  [alone_openBox, 5, -1, [claimed, 5, 5]],
  // Stages come as ids, of which players know nothing.
  [value_stagePass, 10_003, 0, [running, 0, 3]],
  [value_stagePass, 10_003, 10_002, [running, 2, 3]],
  [value_stagePass, 10_003, 10_003, [claimable, 3, 3]],
])('condition %i of %i at %i', (kind, goal, status, [state, done, target]) => {
  expect(taskProgress({ eventConfig: [kind, goal] }, status)).toEqual({ state, done, target });
});
