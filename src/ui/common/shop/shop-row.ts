import type { ItemPair } from '#state/public-def/items';

/** Something that a shop sells. */
export interface ShopRow {
  id: number;
  /** The shop that lists it, see `_ShopType`. */
  type: number;
  name: string;
  /** "0" for none; then the rewards show what it is. */
  picture?: string;
  rewards: ItemPair[];
  /** 1 for goods that cost money: `amount` then names the price row. 2 shows the price on the goods themselves. */
  canMoney?: number;
  /** Currency item, 0 for none. */
  itemId: number;
  /** Price; 0 or less for what is free. */
  amount: number;
  /** 1 on a free row: the player watches a video for it. On a chained gift: purchases that open the next one. */
  extra?: number;
  /** Which purchases count, see `limits`. */
  quota: number;
  /** The most purchases that count; negative for any number. */
  quotaNumber: number;
  /** 1 for goods that stay on the list, sold out, when their limit is used up. */
  showType?: number;
  position: number;
  /** All must hold, or the row is hidden. */
  limitation?: number[][];
  /** One must hold. */
  otherLimitation?: number[][];
  /** Once this holds, the row is gone. */
  closeCondit?: number[];
  /** The first is a row that must have been bought before. */
  prevId?: number[];
  /** What the first purchase brings in addition. */
  firstRewards?: ItemPair[];
  /** The badge over its corner, 0 for none. */
  super?: number;
  quotaExtend?: number;
}

/** How an item can be bought at once, for a price that rises with each purchase. */
export interface ItemPriceRow {
  itemId: number;
  costItemId: number;
  /** By the purchases made before; the second value is the cost. */
  price: ItemPair[];
  /** 0 for what cannot be bought so. */
  quota: number;
  quotaNumber: number;
}
