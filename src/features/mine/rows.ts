import type { ItemPair } from '#state/public-def/items';

declare module '#features/home-park/sys-home' {
  interface ParkParameters {
    /** Videos a day that bring pickaxes, drills and bombs, and how many each. */
    miningAdNunm1: number;
    miningAdNunm1award: ItemPair;
    miningAdNunm2: number;
    miningAdNunm2award: ItemPair;
    miningAdNunm3: number;
    miningAdNunm3award: ItemPair;
    /** Pickaxes that are made by themselves, and the seconds that each takes. */
    gaoziMax: number;
    gaoziTime: number;
  }
}
