/** The model number of an activity row, by which its view and behaviour are chosen. */
export const ACTIVITY_MODE_TYPE = {
  RECHARGE: 1,
  THOUSANDLOTTERY: 3,
  RANK: 4,
  ZHANLING: 5,
  TARGET_GIFT: 6,
  SIGNIN: 7,
  ROLE_SPRINT: 11,
  QUESTION_SURVEY: 12,
  EXQUISITE_TREASURE: 14,
  SIGN_FUND: 17,
  ACTIVITY_ENTRY_18: 18,
  SKILL_GIFT: 19,
  ALCHEMICAL_RALLY: 20,
  ALCHEMY_TABLE: 21,
  DAILY_SIGNIN: 22,
  DAILY_TASK: 23,
  GREATVALUE_PACKAGE: 24,
  DAILY_ACCUMULATION: 25,
  ACCUMULATION_RECHARGE: 28,
  BOBO_ADVENTURE: 29,
  WANXIANG_ZHANXING: 30,
  TREASURE_HUNT: 31,
  COLLECT_WORD: 32,
  AUTO_SELECT_GIFT: 33,
  SKYLINE: 34,
  TEAM_CHALLENGE: 16,
  BOBO_ADVENTURE_2: 101,
  POKER_NORMAL: 102,
  POKER_ACTIVITY: 35,
  MACHINE_ACTIVITY: 36,
  BOSS_ACTIVITY: 37,
  SELECT_BOX_ACTIVITY: 38,
  TASK_ROUND_ACTIVITY: 39,
  ACTIVITY_ENTRY_41: 41,
  ACTIVITY_TYPE_42: 42,
  ACTIVITY_TYPE_40: 40,
  WISH: 43,
  SYSTEM_ACTIVE: 44,
  SHOP_FIRST_RESET: 45,
} as const;
export type ACTIVITY_MODE_TYPE = (typeof ACTIVITY_MODE_TYPE)[keyof typeof ACTIVITY_MODE_TYPE];

/** The server tells of new records by itself for these kinds alone. */
export const TOLD_RECORDS: ReadonlySet<number> = new Set([
  ACTIVITY_MODE_TYPE.EXQUISITE_TREASURE,
  ACTIVITY_MODE_TYPE.DAILY_ACCUMULATION,
  ACTIVITY_MODE_TYPE.ACCUMULATION_RECHARGE,
  ACTIVITY_MODE_TYPE.BOBO_ADVENTURE,
]);

/** The systems whose use an activity can pay for. */
export const SystemActiveType = { homeReap: 1, fish: 2, homeResBox: 3, strengthen: 4 } as const;
export type SystemActiveType = (typeof SystemActiveType)[keyof typeof SystemActiveType];
