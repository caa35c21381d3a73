/*
 * Indexes the tables of activities and answers questions about them. The constructor builds the
 * lists and maps once, with an empty one for a missing table, and the methods only read them. Some
 * answers also depend on the present: the server's day, the current second or the times in
 * `playerData`. Whether an activity is unlocked and whether it is within its dates are separate
 * questions, so a caller that needs both has to ask both.
 */
import { CCError } from '#startup/cc-log';
import { secondOf } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import type { Configuration } from '#state/tables/configuration';
import { checkMutilTask, checkMutilTaskOr } from '#state/tables/task-conditions';
import { getSecond, getServerOpenDay } from '#state/utils';
import {
  type ActiveCfg,
  type ActiveEventCfg,
  type ActiveGiftRow,
  type ActiveGroupRow,
  type ActiveRankRow,
  type ActiveScoreRow,
  type ActiveStrengthRow,
  type ActivityRow,
  type ContinuousExpense,
  type DailyExpenseStep,
  type ExpenseRow,
  type FixedEntryRow,
  groupsOf,
  type PreviewPathRow,
  type PreviewRow,
  type RankingLimitRow,
  type ScheduleRow,
  type SecondEntranceRow,
} from './rows';

/**
 * Declares the type only; the object itself has to be put into `sysData` at run time.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysActivity: SysActivity;
  }
}

/** The activity of a thousand draws has but one id. */
export const ActivityId = { thousand: 300_001 } as const;

/**
 * The `startTimeType` that skips the day and the conditions. The dates in
 * `checkActivityOpenStatus` still count.
 */
const ALWAYS_OPEN = 2;
/**
 * The row that stands in for a ranking id without one.
 */
const USUAL_RANKING = 101;

/** As much of the record of a consumption rebate as its red point needs. */
export interface ConsumeInfo {
  /**
   * Compared with the conditions of the daily steps, as `recharge` is with those of the steps for
   * the total.
   */
  gapday: number;
  /**
   * Holds the `index` of steps already taken, not their `id`.
   */
  taskday: readonly number[];
  recharge: number;
  taskrecharge: readonly number[];
}

/** The tables of activities. A kind whose folder is missing has no rows. */
export class SysActivity {
  readonly activityConfigs: ReadonlyMap<number, ActivityRow>;
  readonly activitySEnterConfigs: ReadonlyMap<number, SecondEntranceRow>;
  readonly mainFunctionOpenConfigs: readonly FixedEntryRow[];
  /** By the names of their nodes. */
  readonly mainFunctionOpenMap: ReadonlyMap<string, FixedEntryRow>;
  readonly activityScheduleConfigs: readonly ScheduleRow[];
  readonly activityModelConfigs: ReadonlyMap<number, { modelId: number }>;
  readonly activityFunctionPreviewConfigs: ReadonlyMap<number, PreviewRow>;
  readonly activityFunctionPreviewPathConfigs: ReadonlyMap<number, PreviewPathRow>;
  /**
   * The `id` of an expense row names a group of steps, so several rows may share it and the values
   * are lists.
   */
  readonly activityTotalConsumeConfigs: ReadonlyMap<number, ExpenseRow[]>;
  readonly activityDayConsumeConfigs: ReadonlyMap<number, ExpenseRow[]>;
  /** By ranges, whose bounds belong to them. */
  readonly continuousPayConfig: {
    group: readonly [number, number];
    list: Omit<ContinuousExpense, 'group'>[];
  }[];
  readonly perpetualEverydayExpenseConfigs: readonly DailyExpenseStep[];
  readonly rankingDic: Readonly<Record<number, RankingLimitRow>>;
  readonly activeActivityCfg: readonly ActiveCfg[];
  readonly activeActivityMap: ReadonlyMap<number, ActiveCfg>;
  readonly ActiveActivityGiftMap: ReadonlyMap<number, ActiveGiftRow[]>;
  readonly activeActivityScoreMap: ReadonlyMap<number, ActiveScoreRow[]>;
  readonly activeActivityRankMap: ReadonlyMap<number, ActiveRankRow[]>;
  readonly activeActivityEventCfg: readonly ActiveEventCfg[];
  readonly activeActivityEventMap: ReadonlyMap<number, ActiveEventCfg[]>;
  readonly activeActivitystrengthenMap: ReadonlyMap<number, ActiveStrengthRow[]>;

  constructor(tables: Configuration) {
    // Titles are sorted out before the rows are indexed, so readers of the map find a single text
    // in `name` where the table had several.
    this.activityConfigs = byKey(tables.ActivityCommon?.map(withTitles), row => row.id);
    this.activitySEnterConfigs = byKey(tables.ActivityOpen, row => row.id);
    this.mainFunctionOpenConfigs = tables.MainFunctionOpen ?? [];
    this.mainFunctionOpenMap = byKey(tables.MainFunctionOpen, row => row.prefab);
    this.activityScheduleConfigs = tables.ActivitySchedule ?? [];
    this.activityModelConfigs = byKey(tables.ActivityType, row => row.modelId);
    this.activityFunctionPreviewConfigs = byKey(tables.systemForecastRef, row => row.Id);
    this.activityFunctionPreviewPathConfigs = byKey(tables.systemForecastPathRef, row => row.Id);
    this.activityTotalConsumeConfigs = listsBy(tables.sevenExpense, row => row.id);
    this.activityDayConsumeConfigs = listsBy(tables.everydayExpense, row => row.id);
    this.perpetualEverydayExpenseConfigs = tables.perpetualEverydayExpense ?? [];
    this.rankingDic = Object.fromEntries((tables.rankingMaxRef ?? []).map(row => [row.id, row]));

    // Rows are joined by their lower bound alone and the range is taken from the first of them, so
    // rows that start alike must also end alike. `[1, 7]`, `[8, 14]`, `[1, 7]` become two ranges,
    // the first with two rows.
    const payments = listsBy(tables.continuousExpense, ({ group: [first] }) => first);
    this.continuousPayConfig = [...payments.values()].map(rows => ({
      group: rows[0]!.group,
      list: rows.map(({ group, ...row }) => row),
    }));

    // `group` ties the tables of an event together. The event itself is kept as one row for a
    // group, its gifts, scores, ranks and the like as lists.
    const group = (row: ActiveGroupRow) => row.group;
    this.activeActivityCfg = tables.activeActivityCfg ?? [];
    this.activeActivityMap = byKey(tables.activeActivityCfg, group);
    this.ActiveActivityGiftMap = listsBy(tables.activeActivityGiftCfg, group);
    this.activeActivityScoreMap = listsBy(tables.activeActivityScoreCfg, group);
    this.activeActivityRankMap = listsBy(tables.activeActivityRankCfg, group);
    this.activeActivityEventCfg = tables.activeActivityEventCfg ?? [];
    this.activeActivityEventMap = listsBy(tables.activeActivityEventCfg, group);
    this.activeActivitystrengthenMap = listsBy(tables.activeActivitystrengthenCfg, group);
  }

  /** From its day on when all of its conditions hold, and on any day when one of the others does. */
  checkActivityCondition(activityId: number): boolean {
    const { startTimeType, serverOpenDay, openCondition, openConditions } =
      this.activityConfigs.get(activityId)!;
    if (startTimeType === ALWAYS_OPEN) return true;
    // The day and `openCondition` must both hold. With a `serverOpenDay` of 3, the server's third
    // day is early enough.
    const isReached = getServerOpenDay() >= serverOpenDay && checkMutilTask(openCondition);
    // The other conditions leave the day aside: on day 3 an activity meant for day 4 opens if one
    // of them is met. The check of the length keeps an empty list from being asked at all.
    return isReached || (!!openConditions?.length && checkMutilTaskOr(openConditions));
  }

  /**
   * The start belongs to the span and the end doesn't: from second 100 to 200 it is on at 100 and
   * at 199, but not at 200. A missing bound sets no limit. The id must be in the table, as it must
   * for `checkActivityCondition`.
   */
  checkActivityOpenStatus(activityId: number): boolean {
    const { startTime, endTime } = this.activityConfigs.get(activityId)!;
    const now = getSecond();
    return (!startTime || now >= secondOf(startTime)) && (!endTime || now < secondOf(endTime));
  }

  /** `day` and `total`: something can be taken for what was spent on one day, or in all. */
  checkActvitiyConsumeRedPoint(info: ConsumeInfo | undefined, activityId: number) {
    const groups = groupsOf(this.activityConfigs.get(activityId));
    // One step is enough, from whichever group of the activity. A step with condition 10 and index
    // 1 is left once 10 is spent, until 1 is among the taken ones.
    const isLeft = (rows: ReadonlyMap<number, ExpenseRow[]>, spent: number, taken: readonly number[]) =>
      groups
        .flatMap(group => rows.get(group) ?? [])
        .some(({ condition, index }) => condition <= spent && !taken.includes(index));
    // Without a record nothing counts as left, not even a step whose condition is 0.
    const day = !!info && isLeft(this.activityDayConsumeConfigs, info.gapday, info.taskday);
    const total = !!info && isLeft(this.activityTotalConsumeConfigs, info.recharge, info.taskrecharge);
    return { red: day || total, total, day };
  }

  /** The activity of that kind that runs with this value among its `clientData`. */
  getActCommonVoByClientId(clientId: number, modelId: number): ActivityRow | undefined {
    // An activity without a time, or with a time of 0, doesn't count as running. If several match,
    // the first in the order of the table is returned.
    const times = playerData.activityData.activityTimeMap;
    return [...this.activityConfigs.values()].find(
      row => row.modelId === modelId && row.clientData?.includes(clientId) && (times.get(row.id) ?? 0) > 0,
    );
  }

  /**
   * An unknown id is logged as an error and gets the usual row, so the result is undefined only if
   * that row is missing too.
   */
  getSysRankConf(id: number): RankingLimitRow | undefined {
    const row = this.rankingDic[id];
    if (!row) CCError(`配置表：ranking没有id：${id}对应数据，需要增加，默认用${USUAL_RANKING}`);
    return row ?? this.rankingDic[USUAL_RANKING];
  }

  /**
   * Goes through the list, and of rows with the same id returns the first.
   */
  getActivityScheduleCfg(id: number): ScheduleRow | undefined {
    return this.activityScheduleConfigs.find(row => row.id === id);
  }

  /**
   * Takes the first range that holds the value, bounds included: with `[1, 7]` and `[8, 14]`, 7
   * finds the first, 8 the second and 15 nothing.
   */
  findContinuousPayCfg(value: number) {
    return this.continuousPayConfig.find(({ group: [first, last] }) => first <= value && value <= last)?.list;
  }
}

/** Some kinds have several texts in place of a name. */
function withTitles(row: ActivityRow): ActivityRow {
  // `flat` makes a list of a single text and of several alike. Two texts A and B give the name A
  // and both as `titles`, in a copy that leaves the row of the table as it was; a plain name
  // returns the row itself.
  const titles = [row.name].flat();
  return titles.length > 1 ? { ...row, name: titles[0]!, titles } : row;
}

/**
 * Of rows with the same key the last one wins. The default makes an empty map of a missing table.
 */
function byKey<Row, Key>(rows: readonly Row[] = [], keyOf: (row: Row) => Key): Map<Key, Row> {
  return new Map(rows.map(row => [keyOf(row), row]));
}

/**
 * Rows stay in the order of the table, and keys in the order in which they first appear. No list
 * is ever empty, as a key is only added together with a row.
 */
function listsBy<Row, Key>(rows: readonly Row[] = [], keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const lists = new Map<Key, Row[]>();
  for (const row of rows) lists.set(keyOf(row), [...(lists.get(keyOf(row)) ?? []), row]);
  return lists;
}
