import { Component } from '#engine/component';
import { CCDebug } from '#startup/cc-log';
import { getSecond } from './utils/server-time';

export interface TimedTask {
  taskId: number | string;
  /** In server seconds; asked once, when the task is added. */
  getTriggerTime(): number;
  finish?(): void;
  triggerTimeDt?: number;
}

/**
 * Runs the task at that second of the server's clock, in place of an earlier one of the same id; at 0 there is none any
 * more. For what waits longer than moments: frames, by which other timers count, stop while the game is hidden.
 */
export function runAt(second: number, taskId: TimedTask['taskId'], finish: () => void): void {
  const timers = GlobalTimerManage.instance;
  timers?.removeTask(taskId);
  if (second > 0) timers?.addTask({ taskId, getTriggerTime: () => second, finish });
}

/** Runs tasks at times of the server's clock, one a second where several are due. */
export class GlobalTimerManage extends Component {
  /** The one that was loaded last. */
  static instance: GlobalTimerManage | null = null;

  /** By their times; equal ones in the order they came. */
  #queue: (TimedTask & { triggerTimeDt: number })[] = [];

  override onLoad(): void {
    GlobalTimerManage.instance = this;
  }

  override start(): void {
    this.schedule(this.checkTask, 1);
  }

  override onDestroy(): void {
    if (GlobalTimerManage.instance === this) GlobalTimerManage.instance = null;
  }

  addTask(task: TimedTask): void {
    const triggerTimeDt = task.getTriggerTime();
    const timed = Object.assign(task, { triggerTimeDt });
    const later = this.#queue.findIndex(queued => queued.triggerTimeDt > triggerTimeDt);
    this.#queue.splice(later < 0 ? this.#queue.length : later, 0, timed);
    CCDebug('添加定时任务：', task.taskId);
  }

  removeTask(taskId: TimedTask['taskId']): void {
    const index = this.#queue.findIndex(task => task.taskId === taskId);
    if (index >= 0) this.#queue.splice(index, 1);
  }

  checkTask = (): void => {
    const [first] = this.#queue;
    if (!first || getSecond() < first.triggerTimeDt) return;
    this.#queue.shift();
    first.finish?.();
  };
}
