import type { ItemPair } from '#state/public-def/items';

/** What places of guilds bring at the end of a week. Groups count by the days of the server. */
export interface WarRankRewardRow {
  day: [first: number, end: number];
  section: [first: number, last: number];
  reward: ItemPair[];
}

/** What members get whose score of the week reaches so much. */
export interface WarScoreRewardRow {
  day: [first: number, end: number];
  score: number;
  reward: ItemPair[];
}

export interface WarParameters {
  /** Of one day. */
  VictoryReward: ItemPair[];
  FailureReward: ItemPair[];
  SingleDayByeBonus: ItemPair[];
  /** Of each fight against the boss, so many times a day, of so many seconds. */
  BossReward: ItemPair[];
  BossTimes: number;
  BossFightTime: number;
}

/** A grade of a season, for guilds whose score reaches so much. */
export interface WarGradeRow {
  grade: number;
  score: number;
  reward: ItemPair[];
}

/** What raises a guild in the war. */
export interface WarBuffRow {
  id: number;
  name: string;
  icon: string;
  text: string;
  /** In thousandths of a percent, where it is always the same. */
  value?: number;
}

/** Score of guilds and of their members. */
export interface WarPointsRow {
  id: number;
  name: string;
  guild: number;
  member: number;
}

export const WarPoints = { victory: 1, defeat: 2, bye: 3, road: 4, kill: 5 } as const;

export const WarBuff = { building: 1, artifacts: 2, morale: 3, fatigue: 4 } as const;

/** A level of the war building. */
export interface WarBuildingRow {
  /** Building material that it takes. */
  cost: ItemPair[];
  /** What all members have from it, in thousandths of a percent. */
  attr: number;
  /** How it looks: 1 to 3. */
  show: number;
}

/** The boss on some days of a server. */
export interface WarBossRow {
  openDays2: [first: number, last: number];
  /** Of the monster camps. */
  monster2: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    guildWarRewardsRef: WarRankRewardRow[];
    guildWarPersonalRewardsRef: WarScoreRewardRow[];
    guildWarParametersRef: WarParameters;
    guildWarRanksRef: WarGradeRow[];
    battleBuffRef: WarBuffRow[];
    battlePointsRef: WarPointsRow[];
    guildWarBuildRef: WarBuildingRow[];
    guildWarMonster: WarBossRow[];
  }
}
