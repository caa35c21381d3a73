import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

export interface WingPieceRow {
  /** The item too. */
  id: number;
  name: string;
  /** The position, from 1. */
  type: number;
  quality: number;
  suitId: number;
  /** Library of the main attribute. */
  mainAttr: number;
  /** Libraries that sub-attributes are rolled from. */
  subAttri?: [library: number, weight: number][];
  /** How many sub-attributes a new piece has; the last entry has the most that fit. */
  subAttriNumber?: [count: number, weight: number][];
  levelLimit: number;
  /** Strengthening material for the piece itself. */
  DecomposeToObtain: number;
}

export interface WingParameter {
  /** The strengthening material, and the experience of one. */
  wingStrPop: number;
  wingStrPopExp: number;
  /** What decomposing gives back of the material in a piece, in units of 100,000. */
  decomposeReturn: number;
  /** What each fuse adds for good, for qualities 8, 9 and 10, and after how many fuses it ends. */
  fuseMasterFen: AttrPair[];
  fuseMasterCai: AttrPair[];
  fuseMasterEternal: AttrPair[];
  fuseMasterFenTimes: number;
  fuseMasterCaiTimes: number;
  fuseMasterEternalTimes: number;
  /** Days of the server from which the second and the third scheme show. */
  secondShow: number;
  thirdShow: number;
}

export interface MainLibraryRow {
  id: number;
  attr: number;
  value: number;
  /** What each level adds. */
  lvValue: number;
}

export interface SubLibraryRow {
  id: number;
  attr: number;
  minValue: number;
  maxValue: number;
}

/** What so many pieces of a suit give together. Row n has id n. */
export interface WingSetRow {
  id: number;
  suitId: number;
  number: 2 | 4 | 6;
  quality: number;
  name: string;
  des: string;
  /** The same in a few words. */
  des2: string;
  buff?: number[];
  attribute?: AttrPair[];
  smicon: string;
}

export interface WingSuitRow {
  suitId: number;
  name: string;
  jianyiDes: string;
  quality: number;
  icon: string;
}

export const LookType = { normal: 1, advanced: 2 } as const;

export interface WingLookRow {
  id: number;
  type: number;
  name: string;
  icon: string;
  modle: string;
  quality: number;
  coordinate: [x: number, y: number];
  /** So many worn pieces of that quality or a better one. */
  unlock?: [quality: number, count: number];
  /** Four of these pieces worn together unlock the look. */
  newUnlock?: number[];
  characteristicSkills?: number;
}

export interface AdvancedWingRow {
  id: number;
  magicList: AttrPair;
  characteristicSkills: number;
  consumeItem: ItemPair;
  lvGift?: ItemPair;
}

export interface WingBookRow {
  page: number;
  name: string;
  items: number[];
  /** Sets whose effects stand below. */
  desc: number[];
}

export interface WingShowRow {
  suit: number;
  inItem: number[];
  name: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    WingWatchRef: WingPieceRow[];
    WingParameterRef: WingParameter;
    /** For each level from 0 on, what the next one needs. */
    WingsUpgradeRef: { quality: number; exp: number[] }[];
    WingMasterAttributeRef: MainLibraryRow[];
    WingSubAttributeRef: SubLibraryRow[];
    WingSetRef: WingSetRow[];
    WingSuitRef: WingSuitRow[];
    WingAppearanceRef: WingLookRow[];
    WingComatRef: { id: number; comat: number }[];
    AdvancedWingRef: AdvancedWingRow[];
    /** The skill that all advanced looks share, by level; each row says what its own level costs. */
    windSpskillRef: { buffid: number; addAttr: number[]; consumeItem?: ItemPair }[];
    WingBookRef: WingBookRow[];
    WingShowRef: WingShowRow[];
  }
}
