import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** Talents with the level that each must have; [[-1]] for none. */
export type Parents = (readonly [id: number, level?: number])[];

export interface TalentRow {
  id: number;
  name: string;
  /** A name in the folder of such pictures. */
  icon: string;
  /** #{1} and #{2} stand for what this level gives, and the next one. */
  text: string;
  /** One of these is enough, or all of those of the second list. A talent has only one kind. */
  fatherNode: Parents;
  fatherNodeAlso: Parents;
  /** [-1] for none. */
  childNode: number[];
}

/** What a talent raises beside the hero's attributes. */
export const TalentEffect = { study: 3, RES_GOT: 4, idle: 5, away: 6 } as const;
export type TalentEffect = (typeof TalentEffect)[keyof typeof TalentEffect];

export interface TalentLevelRow {
  id: number;
  lv: number;
  attr?: AttrPair;
  /** Shares are in units of 100,000. */
  effectType?: readonly [kind: number, value: number];
  consume: ItemPair;
  /** Seconds of study, without what speeds it up. */
  item: number;
}

declare module '#features/home-park/sys-home' {
  interface ParkParameters {
    /** Videos a day that shorten a study, and the seconds that each saves. */
    adNum: number;
    studyAdTime: number;
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    homeTalentRef: TalentRow[];
    homeTalentLvRef: TalentLevelRow[];
  }
}
