import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

export interface HaloParameter {
  /** Materials of upgrading, refining and enhancement, and the enhancement experience of one. */
  HaloUpgrade: number;
  HaloRefining: number;
  HaloEnhancement: number;
  strengtheningExperience: number;
}

export const HaloType = { normal: 1, advanced: 2 } as const;

export interface HaloLookRow {
  id: number;
  type: number;
  name: string;
  icon: string;
  quality: number;
  modle: string;
  /** Usual looks: the level from which on the player has it. */
  unlockLevel?: number;
  /** Advanced looks: their skill at the first star, and the item that unlocks them. */
  characteristicSkills?: number;
  unlockItem?: number;
  /** What it earns in a minute of practice, and what it can bring from there. */
  immobilizationRewards: ItemPair[];
  hangupRewardsShow: number[];
}

/** Levels stand in their order, from 1 on. */
export interface HaloUpgradeRow {
  class: number;
  star: number;
  /** That fills the level. */
  exp: number;
  magicList: AttrPair[];
  /** A bonus that grows with the class. */
  characteristic: AttrPair;
  /** The usual look of the class. */
  appearanceId: number;
  /** For all fairies, and for that of the first look. */
  allElfAttrBonus: AttrPair[];
  spElfAttrrBonus: AttrPair[];
}

export interface HaloAdvanceRow {
  id: number;
  /** Stars; row 0 is that of a locked look. */
  level: number;
  magicList: AttrPair;
  characteristicSkills: number;
  /** What the next star costs, and what comes with it. */
  consumeItem?: ItemPair;
  lvGift?: ItemPair;
  /** For the fairy of the look. */
  elfAttrBonus: AttrPair[];
}

export interface HaloRefineRow {
  attribute1: AttrPair[];
  attribute2: AttrPair[];
  attribute3: AttrPair[];
}

export interface HaloRefineTotalRow {
  /** In units of 100,000 = 100 %. */
  successRate: number;
  consumeNum: number;
  allElfAttrBonus: AttrPair[];
}

export interface HaloStrengthenRow {
  exp: number;
  magicList: AttrPair[];
  /** Terms that the fairy of the look can have in a run, and so far it can be merged. */
  elfEntrys: number;
}

/** The skill that all advanced looks share; buff and skill have the same id. */
export interface HaloSkillRow {
  buffid: number;
  addAttr2: AttrPair[];
  consumeItem?: ItemPair;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    haloParameterRef: HaloParameter;
    haloAppearanceRef: HaloLookRow[];
    haloUpgradeRef: HaloUpgradeRow[];
    haloAdvanceRef: HaloAdvanceRow[];
    /** The others by level, from 0 on; `haloRefineTotalRef` by the sum of the three lines. */
    haloRefineRef: HaloRefineRow[];
    haloRefineTotalRef: HaloRefineTotalRow[];
    haloStrengthenRef: HaloStrengthenRow[];
    haloSkillRef: HaloSkillRow[];
  }
}
