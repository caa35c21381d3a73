/** The first element of a condition. The first word of a name tells how its progress is counted. */
export const TaskConditionType = {
  value_stagePass: 101,
  value_mainlineTask: 102,
  value_playerLevel: 103,
  value_fightScore: 104,
  value_boxLevel: 105,
  value_roleStage: 106,
  value_guildLevel: 37,
  value_activity_active: 108,
  value_rechargeTotal: 109,
  value_awakenNum: 110,
  value_homeResLevel: 111,
  value_copyTrialPass: 112,
  total_activeCoin: 201,
  total_activeWeekCoin: 202,
  total_wing_cost: 203,
  total_rechargeDaily: 204,
  total_extractCompanionNew: 205,
  alone_openBox: 301,
  alone_arenaFight: 302,
  alone_guildDonate: 303,
  alone_guildHelp: 304,
  alone_guildBargain: 305,
  system_open_day: 401,
  system_equipDress: 402,
  system_onlineMinute: 403,
  system_item_less: 404,
  /** The player has come far enough for an activity. */
  value_activity_open: 500,
  other_has_holyEquip: 501,
  other_has_equip: 502,
  other_has_skill: 503,
  other_has_companion: 504,
  other_unlock_skill: 505,
  other_unlock_companion: 506,
  other_fundExp: 507,
  /** Holds for whoever plays today. */
  system_login: 535,
} as const;

/** What the progress of a condition is, by the first word of its name. */
export const TaskConditionCategory = { value: 1, total: 2, alone: 3, system: 4, val2: 5 } as const;

const categories: Readonly<Record<string, number>> = {
  value: TaskConditionCategory.value,
  total: TaskConditionCategory.total,
  alone: TaskConditionCategory.alone,
  system: TaskConditionCategory.system,
  other: TaskConditionCategory.val2,
};

const categoryOf = new Map<number, number>(
  Object.entries(TaskConditionType).map(([name, kind]) => [kind, categories[name.split('_')[0]!] ?? 0]),
);

/** A `TaskConditionCategory`; 0 for what is none of its kinds. */
export const getConditionCategory = (kind: number): number => categoryOf.get(kind) ?? 0;
export type TaskConditionType = (typeof TaskConditionType)[keyof typeof TaskConditionType];

/** The kinds of rows of the task table. */
export const TaskType = {
  main: 1,
  daily: 2,
  dailyActive: 3,
  title: 4,
  week: 5,
  weekActive: 6,
  guildAssist: 8,
  online: 9,
  achievement: 13,
  /** Of a day of an activity. */
  activityDay: 14,
  /** Of the growth path. */
  growth: 15,
} as const;
export type TaskType = (typeof TaskType)[keyof typeof TaskType];
