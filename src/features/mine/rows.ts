type Goods = readonly [itemId: number, amount: number];

declare module '#features/home-park/sys-home' {
  interface ParkParameters {
    /** Videos a day that bring pickaxes, drills and bombs, and how many each. */
    miningAdNunm1: number;
    miningAdNunm1award: Goods;
    miningAdNunm2: number;
    miningAdNunm2award: Goods;
    miningAdNunm3: number;
    miningAdNunm3award: Goods;
    /** Pickaxes that are made by themselves, and the seconds that each takes. */
    gaoziMax: number;
    gaoziTime: number;
  }
}

export {};
