import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { GrowthGiftRow, GrowthStageRow, GrowthTaskRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysOpenActivity: SysOpenActivity;
  }
}

export const isFree = ({ cost: [, price] }: GrowthGiftRow): boolean => price <= 0;

/** The growth path of a new server: what each of its first days asks for and offers. */
export class SysOpenActivity {
  readonly openActivityTaskRef: ReadonlyMap<number, GrowthTaskRow>;
  readonly dayToActivityTask: ReadonlyMap<number, readonly GrowthTaskRow[]>;
  readonly activityGiftRef: ReadonlyMap<number, GrowthGiftRow>;
  readonly dayToFreeActivityGiftRef: ReadonlyMap<number, readonly GrowthGiftRow[]>;
  /** Five for each week. */
  readonly openActivityRewardRef: readonly GrowthStageRow[];
  readonly activityTimeConf: Configuration['activityTimeRef'];
  readonly totalTaskNum: number;
  /** The last day of the path; 0 without any tasks. */
  readonly totalDayNum: number;

  constructor(configuration: Configuration) {
    const { OpenactivityTaskRef: tasks = [], activityGiftRef: gifts = [] } = configuration;
    this.openActivityTaskRef = new Map(tasks.map(row => [row.taskId, row]));
    this.dayToActivityTask = groupBy(tasks, ({ type }) => type);
    this.activityGiftRef = new Map(gifts.map(row => [row.id, row]));
    this.dayToFreeActivityGiftRef = groupBy(gifts.filter(isFree), ({ type }) => type);
    this.openActivityRewardRef = configuration.openActivityRewardRef ?? [];
    this.activityTimeConf = configuration.activityTimeRef;
    this.totalTaskNum = tasks.length;
    this.totalDayNum = Math.max(0, ...tasks.map(({ type }) => type));
  }

  /** The last one of the table first. */
  getActivityGiftListByDay(day: number): GrowthGiftRow[] {
    return [...this.activityGiftRef.values()].filter(({ type }) => type === day).reverse();
  }
}
