/** The phases of a war day. 0 stands for none. */
export const GuildWarStateEnum = {
  Sign: 1,
  Adjust: 2,
  Waiting: 3,
  Combat: 4,
  Settlement: 5,
  End: 6,
} as const;
export type GuildWarStateEnum = (typeof GuildWarStateEnum)[keyof typeof GuildWarStateEnum];

/** By the phase; the end has none. */
export const GuildWarStateName = ['报名期', '调整期', '等待期', '战斗期', '结算期'] as const;

export const GuildWarRoadName = ['上路', '中路', '下路'] as const;

/** Of a season. */
export const GradeLevel = ['青铜', '精英', '大师', '王者'] as const;

/** The player's guild, and its opponent. */
export const Side = { own: 1, other: 2 } as const;
export type Side = (typeof Side)[keyof typeof Side];
