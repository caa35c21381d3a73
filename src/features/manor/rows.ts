import type { AttrPair } from '#features/equipment/rows';
import { CycleOperType } from '#state/public-def/counters';
import type { ItemPair } from '#state/public-def/items';

export interface ManorLevelRow {
  lv: number;
  /** That fills the level. */
  exp: number;
  attr: AttrPair[];
  /** Fight score that comes with the level. */
  ComatRef: number;
}

export interface PlotRow {
  id: number;
  /** Level of the manor that lays it out. */
  openLv: number;
}

export interface CropRow {
  id: number;
  name: string;
  seed: number;
  /** Picture of the ripe plants. */
  picture: string;
  /** Seconds until it is ripe. */
  time: number;
  output: ItemPair;
  /** The second produce; the first of them is shown. */
  output2: ItemPair[];
  /** For the level of the manor. */
  exp: number;
  /** So many thefts a ripe plot allows, and so many seconds one takes. */
  stealMax: number;
  stealTime: number;
}

export interface BuildingRow {
  id: number;
  name: string;
  desc: string;
  picture: string;
}

export const ManorEffect = { seeds: 1, harvest: 2, growth: 3 } as const;
export type ManorEffect = (typeof ManorEffect)[keyof typeof ManorEffect];

const { HomeBuild1End, HomeBuild2End, HomeBuild3End } = CycleOperType;
/** Where the end of the work on each house stands among the time records. */
export const buildTimers: readonly CycleOperType[] = [HomeBuild1End, HomeBuild2End, HomeBuild3End];

/** Of the second number of an effect: its value is a percentage. */
export const PERCENT = 1;

export interface BuildingLevelRow {
  /** The building. */
  type: number;
  lv: number;
  /** Seconds, and goods, that it takes to get here from the level before. */
  time: number;
  consume?: ItemPair[];
  attr: AttrPair[];
  effect: (readonly [kind: ManorEffect, valueKind: number, value: number])[];
  /** Fight score that comes with the level. */
  ComatRef: number;
}

export interface Building extends BuildingRow {
  list: readonly BuildingLevelRow[];
}

declare module '#features/home-park/sys-home' {
  interface ParkParameters {
    /** Seconds in which a free manure ripens. */
    manureTime: number;
    /** Seconds for which the shop calls out its goods. */
    shopShowIconTime: number;
    /** Seconds that a manure saves, by its item. */
    manureEffect: (readonly [itemId: number, seconds: number])[];
    /** What videos bring, and how often a day. */
    manureAd: ItemPair;
    seedAd: ItemPair;
    manorAds: number;
    /** Seconds that a video saves at a building, and how often a day. */
    buildAdTime: number;
    buildAds: number;
    /** Seconds for which a thief who got away can be chased. */
    chaseTime: number;
    /** The reward for chasing thieves off the field of somebody else, and how often a day it is given. */
    helpReward: ItemPair;
    helps: number;
  }
}

declare module '#state/tables/configuration' {
  interface Configuration {
    homeManorlvRef: ManorLevelRow[];
    homeFincaRef: PlotRow[];
    homeFincaAwardRef: CropRow[];
    homeArchitectureRef: BuildingRow[];
    homeFincalvRef: BuildingLevelRow[];
  }
}
