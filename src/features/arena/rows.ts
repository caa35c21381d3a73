import type { ItemPair } from '#state/public-def/items';

/** The one record of `arenaConfigRef`. */
export interface ArenaConfig {
  /** So many tickets of the arena come each day, without privileges, and no more can be held. */
  everydayNum: number;
  /** What a won fight brings there. */
  challengeAward: readonly ItemPair[];
  /** The same of the arena across servers. */
  stepEverydayNum: number;
  stepAward: readonly ItemPair[];
  /** Fights by which players are graded. */
  orientationNum: number;
}

/** Points for a victory over somebody whose own points are so far from the player's. */
export interface ArenaScoreRow {
  section: readonly [low: number, high: number];
  score: number;
}

/** Places that share their rewards. */
export interface ArenaBandRow {
  section: readonly [first: number, last: number];
  award: readonly ItemPair[];
}

/** A grade of the arena across servers. They stand in their order, the lowest first. */
export interface GradeRow {
  id: number;
  name: string;
  /** Under the path of grade icons. */
  picture: string;
  /** The last place that leads up, and the first that leads down. */
  upRank: number;
  downRank: number;
  /** Won grading fights that lead there. */
  winField: number;
  /** At the end of a season. */
  award: readonly ItemPair[];
}

/** Which robots a player meets. */
export interface CrossMatchingRow {
  id: number;
  /** After so many won grading fights. */
  win: number;
  /** In ranked fights of this grade. */
  rankId: number;
  /** Monster camp; its first entry is the body of the robot. */
  camp: number;
}

/** What can be won in the lottery of a week. */
export interface ArenaBoxRow {
  timeId: number;
  reward: readonly ItemPair[];
  /** The player chooses one of them. */
  greatReward: readonly ItemPair[];
  /** Of each draw. */
  cost: ItemPair;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    arenaConfigRef: ArenaConfig;
    arenaScoreRef: ArenaScoreRow[];
    dayRankingRef: ArenaBandRow[];
    weekRankingRef: ArenaBandRow[];
    crossDanGradingRef: GradeRow[];
    crossMatchingRef: CrossMatchingRow[];
    arenaBoxRef: ArenaBoxRow[];
  }
}
