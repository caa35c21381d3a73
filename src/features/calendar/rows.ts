/**
 * Values of a schedule row's `type`: each day, or weekly.
 */
export const ActivityScheduleType = { DAY: 1, WEEK: 2 } as const;
