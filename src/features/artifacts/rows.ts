import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** The forms of the hero's own artifact, and those that are won. */
export const GodEquipType = { normal: 1, advance: 2 } as const;
export type GodEquipType = (typeof GodEquipType)[keyof typeof GodEquipType];

/** The first level of the hero's own artifact. */
export const NormalGodEquipOpenLv = 1;

/** How far an upgrade of the hero's own artifact goes. */
export const UpgradeKind = { one: 1, most: 2 } as const;
export type UpgradeKind = (typeof UpgradeKind)[keyof typeof UpgradeKind];

export interface GodEquipRow {
  refId: number;
  name: string;
  icon: string;
  /** Name of its model. */
  prefab: string;
  quality: number;
  type: GodEquipType;
  /** What unlocks one that is won. */
  consume?: ItemPair;
  sort: number;
}

export interface GodEquipLevelRow {
  /** The form that the artifact has at this level. */
  deityEquipId: number;
  lv: number;
  attr: readonly AttrPair[];
  /** An attribute that grows in larger steps. */
  exclusiveAttr: AttrPair;
  /** Fight power that this level brings. */
  ComatRef: number;
  /** What the next level takes. */
  consume?: ItemPair;
}

export interface GodEquipStarRow {
  deityEquipId: number;
  lv: number;
  attr: AttrPair;
  buffEffect: readonly [buffId: number, ...values: number[]];
  /** What the next star takes; missing at the last one. */
  consume?: ItemPair;
  lvGift?: ItemPair;
  ComatRef: number;
}

/** Name and picture of the soul stones of a type at some of their levels. */
export interface SoulRow {
  type: number;
  /** From and to; without an end for all levels from there on. */
  lv: readonly number[];
  name: string;
  icon: string;
  quality: number;
}

export interface SoulLevelRow {
  /** The type. */
  soulId: number;
  lv: number;
  attr: readonly AttrPair[];
  comatRef: number;
}

/** A level of the skill that all artifacts share. */
export interface ArtifactSkillRow {
  /** The same id as a buff and as a skill. */
  buffid: number;
  addAttr2: readonly AttrPair[];
  /** What this level takes. */
  consume?: ItemPair;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    deityEquipRef: GodEquipRow[];
    deityEquiplevelRef: GodEquipLevelRow[];
    deityEquipStarRef: GodEquipStarRow[];
    soulRef: SoulRow[];
    soulLvRef: SoulLevelRow[];
    deityEquipSpskillRef: ArtifactSkillRow[];
  }
}
