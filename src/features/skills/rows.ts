import type { AttrPair } from '../equipment/rows';
import type { StagePlaces } from '../stages/stage-places';

/** A word on what a skill is good for, and the quality whose colour it has. */
export type SkillTagEntry = readonly [text: string, quality: number];

/** What the skill screens read of a row, beside what fights do. */
declare module '#battle/units/casts/f-skill-data' {
  interface SkillRow {
    /** The item that stands for the skill. */
    item?: number;
    /** The career that brings it, 0 for all; see `areaCareerSkill` of the careers. */
    roleId?: number;
    /** Skills of one place are shown as one; there are at most two. */
    skillPlace?: number;
    score?: number;
    /** Type tags. */
    location?: [text: string, color: string][];
    /** Further tags, for screens with room for more. */
    label?: SkillTagEntry[];
    /** With `#{1}` for the effect of the level. */
    txt?: string;
  }

  interface SkillStarRow {
    /** Stars of one group replace each other in lists; 2 is never listed. */
    show?: number;
    txt?: string;
    /** Fight power that the star brings. */
    ComatRef?: number;
    /** Up to which level the skill can be raised. */
    Maxlevel?: number;
    /** The way to the next star: own pieces, and pieces of other skills by their quality. */
    cost1?: number;
    cost2?: [quality: number, count: number][];
  }

  interface SkillLevelRecord {
    skillId?: number;
    name?: string;
    Lv?: number;
    /** What the next level costs. */
    consume?: number;
    ComatRef?: number;
  }
}

/** A level of all skills of a quality. */
export interface LevelGroupRow {
  /** The quality. */
  Id: number;
  ComatRef: number;
  consumption: number;
  attr: AttrPair[];
}

/** What the stars of a skill of some quality add. */
export interface StarAttrRow {
  quality: number;
  star: number;
  attr: AttrPair[];
}

/** The face of cards, from a star on. */
export interface CardRow {
  skillQuality: number;
  star: number;
  /** A picture. */
  quality: string;
}

export interface SkillConfig {
  /** Free resets each day, then their prices. */
  skillStarConsumeNum: number;
  skilStarConsume: number[];
  slots: StagePlaces;
}

/** A set of skills that go well together. */
export interface RecommendRow {
  id: number;
  career: number;
  position: number[];
  /** Owned skills that bring a reward, rising; then the reward. */
  award: number[][];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    skillLvRef: LevelGroupRow[];
    skillStarattr: StarAttrRow[];
    skillStaraQuality: CardRow[];
    skillConfigRef: SkillConfig;
    skillAttrRef?: { attr: AttrPair[] }[];
    skillRecommend?: RecommendRow[];
    skillPriceRef?: object[];
  }
}
