import type { ItemPair } from '#state/public-def/items';
import type { StagePlaces } from '../stages/stage-places';

type Pair = [id: number, value: number];

/** A pet. Pets of one type are the same animal in all qualities; from quality 7 on each star is a pet of its own. */
export interface PetRow {
  id: number;
  name: string;
  type: number;
  typeName: string;
  quality: number;
  /** Joins the starred pets of a type. */
  Mark: number;
  modle: string;
  /** Of the model, in percent. */
  zoom: number;
  /** Degrees about the upright axis. */
  angle: number;
  icon: string;
  /** Only events bring it. */
  activityExclusive?: number;
}

/** What a pet can do. Ratios are in units of 100,000. */
export interface PetStarRow {
  id: number;
  /** The pet. */
  companion: number;
  /** Its star, 0 to 10. */
  lv: number;
  /** The pet that it becomes with the next star; 0 for none. */
  upId: number;
  /** What that costs; the last star has none. */
  consume?: ItemPair[];
  /** Its own skill first, then one for each star. */
  effect: [skillId: number, level: number][];
  injuryCoefficient: Pair;
  attackSpeed: Pair;
  attr: Pair[];
}

export interface PetSkillRow {
  id: number;
  name: string;
  text: string;
  icon: string;
  quality: number;
  /** Buff id, then its values. */
  buffEffect: [buffId: number, ...values: number[]][];
}

export interface PetQualityRow {
  id: number;
  qualityName: string;
}

export interface PetConfig {
  compound: number;
  /** Seconds between two things that a pet says, from and below. */
  textCd: [number, number];
  positions: StagePlaces;
}

export interface PetMergeRow {
  id: number;
  /** The pet that comes of it. */
  reward: number;
  cost?: ItemPair[];
}

export interface PetSuggestRow {
  id: number;
  name: string;
  /** What it is good for. */
  text: string;
  pets: number[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    companionStarRef: PetRow[];
    companionStarLvRef: PetStarRow[];
    companionSkillRef: PetSkillRow[];
    companionQualityRef: PetQualityRow[];
    companionTextRef: { id: number; text: string }[];
    companionConfigRef: PetConfig;
    upgradeConsumptionRef?: { id: number }[];
    companionMergeRef: PetMergeRow[];
    companionPositionRef: PetSuggestRow[];
  }
}
