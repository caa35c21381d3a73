import type { AttrPair } from '#features/equipment/rows';
import type { ItemPair } from '#state/public-def/items';

/** Superior prayers bring better lines. */
export const PrayerKind = { ordinary: 1, superior: 2 } as const;
export type PrayerKind = (typeof PrayerKind)[keyof typeof PrayerKind];

/** What becomes of the new lines of a prayer. */
export const Settling = { replace: 1, keep: 2 } as const;
export type Settling = (typeof Settling)[keyof typeof Settling];

export interface PrayerParameter {
  /** Days of the server from which the libraries are open. */
  libOpenDay: readonly number[];
  /** The attributes of each library with their highest values. */
  libOneMax: readonly AttrPair[];
  libTwoMax: readonly AttrPair[];
  libThreeMax: readonly AttrPair[];
  /** Fight power of a single point. */
  attrPower: readonly AttrPair[];
  /** What strengthening a line takes, and which share of the highest value it adds. */
  refineCost?: ItemPair;
  refineShare: number;
}

/** A level of the statue. */
export interface StatueLevelRow {
  id: number;
  /** The library that has risen last, and how many lines it may hold from then on. */
  libId: number;
  unlockEntries: number;
  magicList: readonly AttrPair[];
  /** Fight power that this level brings. */
  ComatRef: number;
  /** Up to which share of their highest values lines can grow. */
  limit: number;
  /** Experience that leads to this level. */
  exp: number;
  /** What an offering takes, and the experience it brings. */
  consume?: ItemPair;
  offerExp: number;
}

export interface PrayerPriceRow {
  libId: number;
  lockedNumber: number;
  consume?: ItemPair;
  superior?: ItemPair;
}

export interface PrayerRarityRow {
  libId: number;
  /** The quality. */
  index: number;
  name: string;
  /** Of what a line can reach, the share that it gets. */
  share: readonly [from: number, to: number];
  /** By the kind of prayer. */
  weight: readonly [ordinary: number, superior: number];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    PrayerParameterRef: PrayerParameter;
    PrayerUpgradeRef: StatueLevelRow[];
    PrayerConsumptionRef: PrayerPriceRow[];
    PrayersForRarityRef: PrayerRarityRow[];
  }
}
