import type { ItemPair } from '#state/public-def/items';
import { TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import type { TaskRow } from '../tasks/sys-codex';

export interface TitleRow {
  level: number;
  name: string;
  /** The highest level of the role under this title. */
  lv: number;
  /** Ids of what is to be done for the next title. */
  task: number[];
  attr: [attribute: number, value: number][];
  /** For whoever comes to this title. */
  award: ItemPair;
  /** What the attributes are worth in a fight. */
  ComatRef: number;
}

/** A step of the career, and as `task[1]` the role level that it takes. */
interface CareerStepRow {
  id: number;
  task: [number, number];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    titleRef: TitleRow[];
    awakenScheduleRef: CareerStepRow[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysTitles: SysActivityTitles;
  }
}

export class SysActivityTitles {
  readonly titleRef: readonly TitleRow[];
  readonly awakenScheduleRef: readonly CareerStepRow[];

  constructor({ titleRef, awakenScheduleRef }: Configuration) {
    this.titleRef = titleRef;
    this.awakenScheduleRef = awakenScheduleRef;
  }

  getTaskByLevel(ids: readonly number[] | undefined = []): TaskRow[] {
    const tasks = sysData.sysCodex.getTaskArray(TaskType.title) ?? [];
    return tasks.filter(({ taskid }) => ids.includes(taskid));
  }

  /** With the next title after it, null after the last. */
  getTitleByLevel(level: number): [] | [row: TitleRow, next: TitleRow | null] {
    const index = this.titleRef.findIndex(row => row.level === level);
    return index < 0 ? [] : [this.titleRef[index]!, this.titleRef[index + 1] ?? null];
  }

  /** Titles stand in the order of their levels. */
  getTitleComfByLevel(level: number): number {
    return this.titleRef.slice(0, level).find(row => row.level === level)?.ComatRef ?? 0;
  }

  getAwakenScheduleByLevel(step: number): CareerStepRow | undefined {
    return this.awakenScheduleRef.find(({ id }) => id === step);
  }

  getTitleMaxLevel(): number {
    return Math.max(0, ...this.titleRef.map(({ level }) => level));
  }
}
