import type { ItemPair } from '#state/public-def/items';

/** By difficulty, then by chapter: 1 for what is passed, or claimed. */
export type ChapterMarks = Record<number, Record<number, number>>;

/** What the server keeps of the player in a challenge. */
export interface ChallengeRecord {
  passList?: ChapterMarks;
  rewardList?: ChapterMarks;
  /** Challenges used today, less those that were bought. */
  count?: number;
  /** The day of that. */
  day?: number;
}

/** A row of `teamChallengeLevelRef`: a chapter. */
export interface ChapterRow {
  /** Of the own server, or across servers. */
  stage: number;
  /** From 1 to 4. */
  difficulty: number;
  /** From 1 to 5. */
  level: number;
  /** Day of the server on which the difficulty opens. */
  day: number;
  /** For passing it the first time. */
  rewards: readonly ItemPair[];
  /** The camp of its boss comes first. */
  monster: readonly number[];
}

/** A row of `teamChallengeBuffRef`: a buff that can be chosen between two rounds. */
export interface ChallengeBuffRow {
  id: number;
  /** Its key. */
  buff: number;
  quality: number;
}

/** `teamChallengeParameterRef`. */
export interface ChallengeParameters {
  /** Challenges a day. */
  freeTimes?: number;
  /** Of another one. */
  buyCost: ItemPair;
  /** By difficulty: seconds for each round. */
  [difficulty: number]: { fightTime: number } | undefined;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    teamChallengeParameterRef: ChallengeParameters;
    teamChallengeLevelRef: ChapterRow[];
    teamChallengeBuffRef: ChallengeBuffRow[];
  }
}
