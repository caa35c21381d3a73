import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** A card of the collection. */
export interface CollectionRow {
  id: number;
  /** The whole card as an item, which unlocks it. */
  itemId: number;
  /** So many pieces unlock it, too. */
  pieceId: ItemPair;
  name: string;
  icon: string;
  quality: number;
  /** Its special effect, with places for the numbers. */
  desc: string;
  /** What the effect has brought by now. */
  desc1: string;
}

/** A level of a card, whose values hold as a whole. */
export interface CollectionLevelRow {
  id: number;
  spEffectsBonus: AttrPair[];
  /** Of the way from the level before. */
  cost: ItemPair[];
}

/** A star of a card. */
export interface CollectionStarRow {
  id: number;
  baseEffect: AttrPair[];
  /** What the special effect adds each time. */
  effect: AttrPair[];
  /** Most times that it counts. */
  max: number;
  /**
   * What lets it work once more: a kind of progress, as tasks count it, and how much of it. Without one the effect simply
   * holds.
   */
  condition?: [kind: number, key: number, times: number];
  cost: ItemPair[];
}

/** A tier of a book: all its cards with so many stars as the tier is high. */
export interface CollectionBookRow {
  type: number;
  name: string;
  condition: number[];
  attr: AttrPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    collectionRef: CollectionRow[];
    collectionUpgradeRef: CollectionLevelRow[];
    collectionStarRef: CollectionStarRow[];
    collectionBookRef: CollectionBookRow[];
    /** The pools from which cards are summoned. */
    collectionAwardRef: { id: number; pool: number }[];
  }
}
