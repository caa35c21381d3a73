import { CCError } from '#startup/cc-log';
import { member, type Task } from './member';

export function queueTask(task: Task): void {
  member.queue.tasks.push(task);
  void drainTaskQueue();
}

/** One task after another: each may rely on what the one before has stored. */
export async function drainTaskQueue(): Promise<void> {
  const { queue } = member;
  if (queue.busy) return;
  queue.busy = true;
  for (let task = queue.tasks.shift(); task; task = queue.tasks.shift()) {
    try {
      await task();
    } catch (error) {
      CCError('SDK task:', error);
    }
  }
  queue.busy = false;
}
