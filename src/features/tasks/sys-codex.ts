import type { ItemPair } from '#state/public-def/items';
import { TaskType } from '#state/public-def/tasks';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { HandbookEntryRow, HandbookRewardRow, HandbookRow, HandbookSeriesRow } from './handbook-rows';

export interface TaskRow {
  taskid: number;
  /** A `TaskType`. */
  type: number;
  name: string;
  /** A `TaskConditionType` first, the target last. */
  eventConfig: readonly number[];
  rewards: readonly ItemPair[];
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

/** All tasks of the game, by their ids and kinds, and the handbooks of skills and pets. */
export class SysCodex {
  readonly handbook: readonly HandbookRow[];
  readonly levelsById: ReadonlyMap<number, HandbookRow[]>;
  readonly handbookReward: readonly HandbookRewardRow[];
  /** The catalogue of their entries. */
  readonly allRef: readonly HandbookEntryRow[];
  readonly handbookSeries: readonly HandbookSeriesRow[];
  readonly idToTask: ReadonlyMap<number, TaskRow>;
  readonly typeToTask = new Map<number, TaskRow[]>();
  /** Achievements that follow each other, by the id of the first one. */
  readonly achievementToTask: ReadonlyMap<number, readonly TaskRow[]>;

  constructor(configuration: Configuration) {
    const { taskRef } = configuration;
    this.handbook = configuration.roleHandbookRef ?? [];
    this.levelsById = groupBy(this.handbook, ({ id }) => id);
    this.handbookReward = configuration.roleHandbookRewardsRef ?? [];
    this.allRef = configuration.HandbookAllRef ?? [];
    this.handbookSeries = configuration.roleHandbookSeriesRef ?? [];
    const rows = taskRef.map(withPairs);
    this.idToTask = new Map(rows.map(row => [row.taskid, row]));
    for (const row of rows) {
      const ofType = this.typeToTask.get(row.type);
      if (ofType) ofType.push(row);
      else this.typeToTask.set(row.type, [row]);
    }
    const achievements = this.getTaskArray(TaskType.achievement) ?? [];
    const chains = achievementChains(achievements, id => this.findById(id));
    this.achievementToTask = new Map(chains.map(chain => [chain[0]!.taskid, chain]));
  }

  findById(taskId: number): TaskRow | undefined {
    return this.idToTask.get(taskId);
  }

  getTaskArray(type: number): TaskRow[] | undefined {
    return this.typeToTask.get(type);
  }

  /** The condition that each task of a kind counts. */
  getAllConditionByTaskType(type: number): number[] {
    return (this.getTaskArray(type) ?? []).flatMap(({ eventConfig: [condition] }) => condition ?? []);
  }

  getAchievementTaskChain(taskId: number): readonly TaskRow[] {
    const chains = [...this.achievementToTask.values()];
    return chains.find(chain => chain.some(({ taskid }) => taskid === taskId)) ?? [];
  }

  getAchievementTaskStart(taskId: number): TaskRow | undefined {
    return this.getAchievementTaskChain(taskId)[0];
  }

  getAchievementTaskStartList(): TaskRow[] {
    return [...this.achievementToTask.values()].map(([first]) => first!);
  }

  // Handbooks

  getCodexidList(type: number): number[] {
    return [...new Set(this.allRef.filter(row => row.type === type).map(({ id }) => id))];
  }

  getAllRefById(id: number): HandbookEntryRow | undefined {
    return this.allRef.find(row => row.id === id);
  }

  getHandbookGroupRef(type: number, group: number): HandbookEntryRow[] {
    return this.allRef.filter(row => row.type === type && Number.parseInt(row.group, 10) === group);
  }

  /** Level -1 stands for the last row of the entry. */
  getCodexData(id: number, level: number): HandbookRow | undefined {
    const rows = this.getCodexDataList(id);
    return level === -1 ? rows.at(-1) : rows.find(row => row.level === level);
  }

  getCodexDataList(id: number): HandbookRow[] {
    return this.levelsById.get(id) ?? [];
  }

  getMaxLV(id: number): number {
    return Math.max(0, ...this.getCodexDataList(id).map(({ level }) => level));
  }

  getRewardById(id: number): HandbookRewardRow | undefined {
    return this.handbookReward.find(row => row.id === id);
  }
}

/** Chests name their only reward without a list around it, and some tasks have none. */
function withPairs(row: TaskRow): TaskRow {
  const rewards: readonly unknown[] | undefined = row.rewards;
  if (!rewards) return { ...row, rewards: [] };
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
