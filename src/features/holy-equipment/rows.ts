import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** What differs by position: the list of position 3 is `attr3`. */
export type ByPosition = { [Position in 1 | 2 | 3 | 4 | 5 | 6 as `attr${Position}`]: AttrPair[] };

export interface HolyPieceRow {
  /** The item too. */
  id: number;
  /** The position, 1 to 6. */
  type: number;
  name: string;
  icon: string;
  quality: number;
  /** 0 for none, 3 is the highest. */
  rarity: number;
  score: number;
  /** The highest strengthening level that counts before the piece is refined. */
  strLevelCap: number;
  attr: AttrPair[];
  /** Of rare attributes. */
  attrNumber: 1 | 2;
  attrLibrary: number;
  /** What strengthening learns from it. */
  strExp: number;
  /** What decomposing gives. */
  recover: ItemPair[];
}

/** The step of refining from `level` to the next. Bonuses are those after the step, the rest is for the attempt. */
export interface RefineRow extends ByPosition {
  level: number;
  addScore: number;
  addStrLevelCap: number;
  /** Factor of the rare attributes, in units of 100,000. */
  addRareAttrPercentage: number;
  /** At most so many stones and pieces go into an attempt. */
  propsNumber: number;
  holyEquipNumer: number;
  propProbability: number;
  /** Of a piece, by its own refine level. */
  Probability: number[];
}

export interface StrengthenRow extends ByPosition {
  level: number;
  /** From the level before to this one. */
  exp: number;
  hp: number;
  atk: number;
  def: number;
  /** The fight score that the level is worth. */
  ComatRef: number;
}

export interface MasterRow {
  level: number;
  requirement: number;
  characteristic: AttrPair[];
}

/** Between which values pieces with this library roll their rare attributes. */
export interface RareLibraryRow {
  id: number;
  attributes: [id: number, least: number, most: number][];
}

export interface HolyParameter {
  holyEquipStrPop1: number;
  holyEquipStrPop2: number;
  holyEquipStrPopEXP1: number;
  holyEquipStrPopEXP2: number;
  holyEquipRefinePop: number;
  /** Rare attributes by which the player can search. */
  holyEquipAttributeType: number[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    holyEquipRef: HolyPieceRow[];
    holyEquipRefineRef: RefineRow[];
    holyEquipStrengthRef: StrengthenRow[];
    holyStrengthMasterRef: MasterRow[];
    holyScoreMasterRef: MasterRow[];
    holyEquipRareRef: RareLibraryRow[];
    holyEquipConfigRef: HolyParameter;
  }
}
