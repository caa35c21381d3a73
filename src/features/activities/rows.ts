import type { DateAndTime } from '#startup/game-calendar';
import type { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import type { FunctionOpenId } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import type { Condition, Conditions } from '#state/tables/task-conditions';

/** An activity. Each feature has its own in `data/rows.json`. */
export interface ActivityRow {
  /** The number of the kind and five digits. */
  id: number;
  name: string;
  /** All of them, where the table gives several names; the first one is `name`. */
  titles?: readonly string[];
  modelId: ACTIVITY_MODE_TYPE;
  icon: string;
  /** A title or an explanation on its page. */
  iconText?: string;
  /** Banners. */
  showData?: readonly string[];
  /** The group of the kind's own tables, and what else the kind reads; that can be texts. */
  clientData?: readonly [group?: number, ...others: (number | string)[]];
  /** The first day of the server on which it can open, from 1. */
  serverOpenDay: number;
  /** 2 for one that opens whatever its conditions say. */
  startTimeType?: number;
  /** All of them open it, from that day on. */
  openCondition?: Conditions;
  /** One of these opens it on any day. */
  openConditions?: Conditions;
  startTime?: DateAndTime;
  endTime?: DateAndTime;
  /** Buttons stand in the order of this. */
  height: number;
  /** -1: its button is there before it opens. */
  cycleTime?: number;

  // For the server alone

  /** How long it runs; a week without this. */
  hours?: number;
  /** From one beginning to the next; 0 for one that never comes again. Without this there is no pause. */
  everyHours?: number;
  /** How long rewards can still be taken after its end. */
  claimHours?: number;
}

/** Some kinds read several groups of their tables. */
export const groupsOf = ({ clientData = [] }: Pick<ActivityRow, 'clientData'> = {}): number[] =>
  clientData.filter(value => typeof value === 'number');

/** A fixed entry among the buttons of activities. */
export interface FixedEntryRow {
  /** The name of its node. */
  prefab: string;
  height: number;
}

/** A button that stands for several activities. */
export interface SecondEntranceRow {
  id: number;
  activities: readonly number[];
  height: number;
}

export type HourAndMinute = readonly [hour: number, minute: number] | readonly [];

/** Something that is on at certain hours of the day. */
export interface ScheduleRow {
  id: number;
  realTime?: readonly HourAndMinute[];
  closeTime?: readonly HourAndMinute[];
  /** 1 for each day, 2 for some days of the week. */
  type: number;
  /** 3 for the contests that follow each other. */
  specialType?: number;
  name: string;
  /** Its hours, as the player reads them. */
  time: string;
  picture: string;
  des: string;
  rewards: readonly ItemPair[];
  /** Its rules. */
  refId?: number;
  /** The function where it takes place. */
  gobuttonListID?: number;
}

// Rows of single kinds, as far as all can read them. Their features add columns to these.

export interface ExpenseRow {
  /** The group. */
  id: number;
  index: number;
  condition: number;
  reward: readonly ItemPair[];
}

/** For payments on so many days in a row. */
export interface ContinuousExpense {
  /** The days that stand on one page; both ends belong to it. */
  group: readonly [number, number];
  day: number;
  /** Only the first one counts. */
  reward: readonly ItemPair[];
}

/** For what is paid on one day. */
export interface DailyExpenseStep {
  id: number;
  name: string;
  /** Yuan. */
  condition: number;
  reward: readonly ItemPair[];
  /** The function that leads to something to pay for. */
  jumpId: FunctionOpenId;
}

/** Something that opens later and is shown before. */
export interface PreviewRow {
  Id: number;
  name: string;
  icon: string;
  eventConfig?: Condition[];
  otherEventConfig?: Condition[];
}

export interface PreviewPathRow {
  Id: number;
}

export interface RankingLimitRow {
  id: number;
}

export interface ActiveGroupRow {
  group: number;
}

export interface ActiveGiftRow extends ActiveGroupRow {
  /** Of the activity, from 1. */
  day: number;
}

export interface ActiveScoreRow extends ActiveGroupRow {
  id: number;
}

export interface ActiveRankRow extends ActiveGroupRow {
  rankMin: number;
  rankMax: number;
}

/** How much likelier strengthening succeeds at a level, in units of 100,000. */
export interface ActiveStrengthRow extends ActiveGroupRow {
  level?: number;
  prob: number;
}

export interface ActiveCfg extends ActiveGroupRow {
  /** The item that counts the score. */
  score: number;
  /** The system whose use is paid for, a `SystemActiveType`. */
  activityType: number;
}

export interface ActiveEventCfg extends ActiveGroupRow {
  evType: number;
  rewardDesc: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    ActivityCommon?: readonly ActivityRow[];
    ActivityOpen?: readonly SecondEntranceRow[];
    MainFunctionOpen?: readonly FixedEntryRow[];
    /** The activities of a panel of the day, by the first of its `clientData`. */
    activityGenericRef?: readonly { group: number; activityGroup: readonly number[] }[];
    /** The same for other activities that gather some: a row for each of these. */
    activityGenericPanelRef?: readonly { group: number; activity: number }[];
    ActivitySchedule?: readonly ScheduleRow[];
    ActivityType?: readonly { modelId: number }[];
    systemForecastRef?: readonly PreviewRow[];
    systemForecastPathRef?: readonly PreviewPathRow[];
    sevenExpense?: readonly ExpenseRow[];
    everydayExpense?: readonly ExpenseRow[];
    continuousExpense?: readonly ContinuousExpense[];
    perpetualEverydayExpense?: readonly DailyExpenseStep[];
    rankingMaxRef?: readonly RankingLimitRow[];
    activeActivityCfg?: readonly ActiveCfg[];
    activeActivityGiftCfg?: readonly ActiveGiftRow[];
    activeActivityScoreCfg?: readonly ActiveScoreRow[];
    activeActivityRankCfg?: readonly ActiveRankRow[];
    activeActivityEventCfg?: readonly ActiveEventCfg[];
    activeActivitystrengthenCfg?: readonly ActiveStrengthRow[];
  }
}
