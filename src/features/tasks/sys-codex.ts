import type { Configuration } from '#state/tables/configuration';

export interface TaskRow {
  taskid: number;
  /** A `TaskType`. */
  type: number;
  name: string;
  /** A `TaskConditionType` first, the target last. */
  eventConfig: readonly number[];
  rewards: readonly (readonly [itemId: number, amount: number])[];
  /** The function that helps with it; 0 for none. */
  gobuttonListid?: number;
  /** What on the home screen helps with it, where no function does. */
  guide?: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    taskRef: TaskRow[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysCodex: SysCodex;
  }
}

/** All tasks of the game, by their ids and kinds. */
export class SysCodex {
  readonly #byId: ReadonlyMap<number, TaskRow>;
  readonly #byType = new Map<number, TaskRow[]>();

  constructor({ taskRef }: Configuration) {
    this.#byId = new Map(taskRef.map(row => [row.taskid, row]));
    for (const row of taskRef) this.#byType.set(row.type, [...(this.#byType.get(row.type) ?? []), row]);
  }

  findById(taskId: number): TaskRow | undefined {
    return this.#byId.get(taskId);
  }

  getTaskArray(type: number): TaskRow[] | undefined {
    return this.#byType.get(type);
  }
}
