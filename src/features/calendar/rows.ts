declare module '#features/activities/rows' {
  interface ScheduleRow {
    /** 1 for each day, 2 for some days of the week. */
    type: number;
    /** 3 for the contests that follow each other. */
    specialType?: number;
    name: string;
    /** Its hours, as the player reads them. */
    time: string;
    picture: string;
    des: string;
    rewards: readonly (readonly [itemId: number, amount: number])[];
    /** Its rules. */
    refId?: number;
    /** The function where it takes place. */
    gobuttonListID?: number;
  }
}

export const ActivityScheduleType = { DAY: 1, WEEK: 2 } as const;
