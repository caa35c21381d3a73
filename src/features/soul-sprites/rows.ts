import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** Its id is also that of the item that brings it. */
export interface SoulSpriteRow {
  id: number;
  name: string;
  quality: number;
  /** Of an experience sprite: what another learns by swallowing it. 0 for all others. */
  exp: number;
  /** Buffs, each of which has a skill of the same id that explains it. */
  magicList: number[];
  /** The skill that it casts in fights. */
  characteristicSkills: number;
  /** The skeleton, and its look "skin_1" to "skin_9". */
  modle: string;
  skin: string;
  icon: string;
  /** Its place among those of the same quality. */
  series: number;
}

/** The rows of a quality are its levels, from 1 on. */
export interface SoulLevelRow {
  quality: number;
  /** Items for the next level. */
  exp: number;
  magicList: AttrPair[];
}

export interface SoulQualityRow {
  quality: number;
  /** For each buff the level that brings it. */
  magicListUnlock: number[];
  /** The chance of the next higher quality, of 100,000. */
  probability: number;
  /** For the first sprite of each kind. */
  reward: ItemPair;
}

export interface SoulCallRow {
  type: number;
  name: string;
  costItem: number;
  /** In gold, for who has no item; 0 where only the item will do. */
  cost: number;
  /** Free calls each day. */
  free: number;
  /** What comes is at least of this quality. */
  least: number;
}

export interface SoulParameters {
  /** Factor on what an experience sprite gives in a fight seat. */
  baby: number;
  /** Seats of the bag that are open at first, and the price in gold of each further one. */
  packNumbers: number;
  packUnlock: number[];
  /** A merged sprite of these qualities is presented. */
  promptQuality: number[];
  levelUpItem: number;
  /** For turning one into another. */
  transferItem?: ItemPair;
}

export const SoulCall = { plain: 1, fine: 2, great: 3 } as const;

declare module '#state/tables/configuration' {
  interface Configuration {
    soulSpiritRef: SoulSpriteRow[];
    soulSpiritLvRef: SoulLevelRow[];
    soulSpiritQualityRef: SoulQualityRow[];
    soulSpiritCallRef: SoulCallRow[];
    soulSpiritParameterRef: SoulParameters;
  }
}
