/** The tasks of a day of the activity. */
export interface DayTasksRow {
  group: number;
  day: number;
  task: readonly number[];
}

export interface DailyTaskRecord {
  /** Of the activity, to which the present tasks belong. */
  day: number;
  /** Those whose rewards the player has: day and task as the text `[1,23101]`. */
  tasks: string[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    activityGenericDailyTaskRef?: readonly DayTasksRow[];
  }
}

export const claimKey = (...numbers: readonly [number, number]): string => JSON.stringify(numbers);
