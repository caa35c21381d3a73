import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** What a talent names first, and what fills the places of its text. */
export type Effect = readonly [id: number, ...values: number[]];

export interface RelicRow {
  id: number;
  name: string;
  /** The slot it fits into, 1 to 7. */
  type: number;
  quality: number;
  icon: string;
  /** Of the talent, with places for the values of its effect. */
  text: string;
  /** The item that brings the relic. Its stars are paid in the same. */
  unlock: number;
}

export interface RelicStarRow {
  /** The relic. */
  id: number;
  star: number;
  /** For owning it: the same three attributes in every row. */
  attr: AttrPair[];
  /** The talent is a buff, or else an attribute. */
  buffEffect?: Effect;
  extraAttr?: Effect;
  /** Level of the talent. */
  skillLv: number;
  /** Items for the next star. */
  consume: number;
  /** Fight power that this star adds. */
  ComatRef: number;
}

export interface RelicSlotRow {
  slot: number;
  level: number;
  /** The same three attributes as those of the stars. */
  attr: AttrPair[];
  /** For the next level. */
  consume: ItemPair;
  ComatRef: number;
}

/** What all levels of the slots together bring. */
export interface RelicMasterRow {
  level: number;
  requirement: number;
  characteristic: AttrPair[];
  ComatRef: number;
}

/** A kind of relics, and the slot that holds them. */
export interface RelicTypeRow {
  id: number;
  name: string;
  icon: string;
}

export interface RelicDrawSettings {
  drawConsume: ItemPair[];
  /** For five draws. */
  moreDrawConsume: ItemPair[];
  /** Draws a day for a watched ad. */
  drawAd: number;
  /** Points that a draw earns, and what a draw for points costs. */
  drawScore: number;
  expend: number;
  /** After so many draws an epic relic or a better one is certain. */
  protectNum: number;
}

export interface RelicOddsRow {
  pool: RelicPool;
  quality: number;
  weight: number;
}

export const RelicPool = { draw: 1, score: 2 } as const;
export type RelicPool = (typeof RelicPool)[keyof typeof RelicPool];

/** How relics are drawn. */
export const DrawKind = { one: 1, five: 2, ad: 3, hundred: 4 } as const;
export type DrawKind = (typeof DrawKind)[keyof typeof DrawKind];

/** The guarantee brings this quality or a better one. */
export const EPIC = 6;

declare module '#state/tables/configuration' {
  interface Configuration {
    reliqueRef: RelicRow[];
    reliqueStarRef: RelicStarRow[];
    reliqueStrengthRef: RelicSlotRow[];
    reliqueStrengthMaster: RelicMasterRow[];
    reliqueTypeRef: RelicTypeRow[];
    reliqueCfgRef: RelicDrawSettings;
    reliqueProbRef: RelicOddsRow[];
  }
}
