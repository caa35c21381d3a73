import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** Percent on money, experience and encounters. */
export type RoomBuff = readonly [money: number, experience: number, encounter: number];

/** Kinds of decorations: one of each of the first four is always there; any number of the last one stands about. */
export const pratice_deco_type = { stage: 1, point: 2, rack: 3, arch: 4, deco: 5 } as const;
export type pratice_deco_type = (typeof pratice_deco_type)[keyof typeof pratice_deco_type];

export interface DecorationRow {
  id: number;
  type: pratice_deco_type;
  /** 1: everybody has it from the start. It has no stars. */
  tacitly?: number;
  name: string;
  txt: string;
  icon: string;
  mapIcon: string;
  /** While it is shown. */
  buff: RoomBuff;
}

export interface DecorationStarRow {
  /** The decoration. */
  talentTd: number;
  lv: number;
  consume: ItemPair;
}

/** Rows stand in the order of stars, from 1; they are the same for all decorations. */
export interface DecorationAttrRow {
  arrt: AttrPair[];
  /** Fight power. */
  strength: number;
}

/** Rows stand in the order of layers, from 1. */
export interface WeaknessRow {
  id: number;
  /** The buff. */
  attr: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    homeDecorateRef: DecorationRow[];
    homeDecorateStarRef: DecorationStarRow[];
    homeDecorateAttrRef: DecorationAttrRow[];
    homePractiseBuffRef: WeaknessRow[];
  }
}

declare module '#features/home-park/sys-home' {
  interface ParkParameters {
    /** Of each common floor. */
    practiceFloors: RoomBuff[];
    /** What a halo may come upon. */
    practiceEncounters: ItemPair[];
  }
}
