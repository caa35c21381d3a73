import { TaskType } from '#state/public-def/tasks';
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
  /** Points of the day, or of the week, that it brings. */
  activeCoin?: number;
  /** Only the first one counts, where there is any: until it holds the task is not offered. */
  condition?: readonly (readonly number[])[];
  /** The task that follows in a chain; 0 ends it. */
  nextId?: number;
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
  /** Of achievements that follow each other, the first one first. */
  readonly #chains: readonly TaskRow[][];

  constructor({ taskRef }: Configuration) {
    const rows = taskRef.map(withPairs);
    this.#byId = new Map(rows.map(row => [row.taskid, row]));
    for (const row of rows) {
      const ofType = this.#byType.get(row.type);
      if (ofType) ofType.push(row);
      else this.#byType.set(row.type, [row]);
    }
    this.#chains = achievementChains(this.getTaskArray(TaskType.achievement) ?? [], id => this.findById(id));
  }

  findById(taskId: number): TaskRow | undefined {
    return this.#byId.get(taskId);
  }

  getTaskArray(type: number): TaskRow[] | undefined {
    return this.#byType.get(type);
  }
  getAchievementTaskChain(taskId: number): TaskRow[] {
    return this.#chains.find(chain => chain.some(({ taskid }) => taskid === taskId)) ?? [];
  }

  getAchievementTaskStart(taskId: number): TaskRow | undefined {
    return this.getAchievementTaskChain(taskId)[0];
  }

  getAchievementTaskStartList(): TaskRow[] {
    return this.#chains.map(([first]) => first!);
  }
}

/** Chests name their only reward without a list around it. */
function withPairs(row: TaskRow): TaskRow {
  const rewards: readonly unknown[] = row.rewards;
  return typeof rewards[0] === 'number' ? { ...row, rewards: [rewards as [number, number]] } : row;
}

export function achievementChains(
  rows: readonly TaskRow[],
  find: (taskId: number) => TaskRow | undefined,
): TaskRow[][] {
  const placed = new Set<number>();
  const chains: TaskRow[][] = [];
  for (const first of rows) {
    if (placed.has(first.taskid)) continue;
    const chain: TaskRow[] = [];
    // A chain that bites its own tail ends there.
    for (let row: TaskRow | undefined = first; row && !chain.includes(row); row = find(row.nextId ?? 0)) {
      chain.push(row);
      placed.add(row.taskid);
    }
    chains.push(chain);
  }
  return chains;
}
