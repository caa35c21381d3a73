import type { AttrPair } from '#features/equipment/rows';

/** The handbooks, as the catalogue numbers them. */
export const Handbook = { pets: 3, skills: 4 } as const;
export type Handbook = (typeof Handbook)[keyof typeof Handbook];

/** An entry of a handbook at one of its levels; at level 0 it is still to be activated. */
export interface HandbookRow {
  id: number;
  level: number;
  name: string;
  /**
   * What the next level asks for; nothing at the last one. Pets by their ids: the player must have had them, or a better
   * form, once. Skills by their places, so that an entry fits all careers, each with the level it must have.
   */
  pets?: number[];
  skills?: [place: number, level: number][];
  /** 1 where skills need stars in place of levels. */
  isStar?: number;
  /** The row of what this level gives; 0 for nothing. */
  reward: number;
}

export interface HandbookRewardRow {
  id: number;
  attr: AttrPair[];
}

/** An entry of the catalogue. */
export interface HandbookEntryRow {
  id: number;
  /** A `Handbook`. */
  type: number;
  /** The series, a number as text. */
  group: string;
}

/** Entries of the handbook of pets that belong together. */
export interface HandbookSeriesRow {
  id: number;
  name: string;
  icon: string;
  group: string;
  sort: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    roleHandbookRef: HandbookRow[];
    roleHandbookRewardsRef: HandbookRewardRow[];
    HandbookAllRef: HandbookEntryRow[];
    roleHandbookSeriesRef: HandbookSeriesRow[];
  }
}
