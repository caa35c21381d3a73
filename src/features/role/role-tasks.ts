import { GameRoute } from '#messages/game-route';
import type { KeyedCondition, PlayerInfo } from '#messages/records/player-info';
import { gameApi } from '#startup/game-api';
import { type TaskConditionType, TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';

const CLAIMED = -1;

/** What the server's record of the role says of the player's tasks. */
export class RoleTasks {
  /** For whoever asks `needFinishNumTask`. */
  needFinishNum = 1;

  readonly #role: PlayerInfo;

  constructor(role: PlayerInfo) {
    this.#role = role;
  }

  /** Progress by task id, -1 once the reward is claimed. */
  get taskStatus(): Record<number, number> {
    this.#role.taskStatus ??= {};
    return this.#role.taskStatus;
  }

  get taskConditions(): Record<number, number> {
    this.#role.taskConditions ??= {};
    return this.#role.taskConditions;
  }

  get task2Conditions(): KeyedCondition[] {
    this.#role.task2Conditions ??= [];
    return this.#role.task2Conditions;
  }

  getTaskStatus(taskId: number): number {
    return this.taskStatus[taskId] ?? 0;
  }

  setTaskStatus(status: Record<number, number>): void {
    Object.assign(this.taskStatus, status);
  }

  getTaskConditions(type: number): number {
    return this.taskConditions[type] ?? 0;
  }

  setTaskConditions(conditions: Record<number, number>): void {
    Object.assign(this.taskConditions, conditions);
  }

  setTask2Conditions(records: readonly KeyedCondition[] = []): void {
    for (const record of records) {
      const [key = 0, value = 0] = record.records ?? [];
      const known = this.#keyed(record.type ?? 0, key);
      if (known) known.records = [key, value];
      else this.task2Conditions.push(record);
    }
  }

  getTask2Status(type: TaskConditionType, key: number): number {
    return this.#keyed(type, key)?.records?.[1] ?? 0;
  }

  /** Where the player is on the main line. At its end he stays with the last task: functions open by what lies behind. */
  getMainTask() {
    const rows = sysData.sysCodex.getTaskArray(TaskType.main) ?? [];
    return rows.find(({ taskid }) => this.getTaskStatus(taskid) !== CLAIMED) ?? rows.at(-1);
  }

  /** Tasks of the main line have consecutive ids. */
  needFinishNumTask(current: number, target: number): number {
    return Math.max(0, target - current + this.needFinishNum);
  }

  /** Completes in any case; the old state stays when the server does not answer. */
  async getTask(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_playerHandler_taskData, {});
    if (!reply) return;
    const { taskStatus, taskConditions, task2Conditions } = reply;
    Object.assign(this.#role, { taskStatus, taskConditions, task2Conditions });
  }

  #keyed(type: number, key: number): KeyedCondition | undefined {
    return this.task2Conditions.find(record => record.type === type && (record.records?.[0] ?? 0) === key);
  }
}
