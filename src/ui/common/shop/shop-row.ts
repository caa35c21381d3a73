/** Something that a shop sells. */
export interface ShopRow {
  id: number;
  name: string;
  rewards: [itemId: number, amount: number][];
  /** 1 for goods that cost money; `amount` then names the recharge. */
  canMoney?: number;
  /** Currency item, 0 for none. */
  itemId: number;
  /** Price; 0 or less for what is free. */
  amount: number;
  /** 1 on a free row: the player watches a video for it. */
  extra?: number;
  /** Which purchases count, see `limits`. */
  quota: number;
  /** The most purchases that count; negative for any number. */
  quotaNumber: number;
  position: number;
  /** All must hold, or the row is hidden. */
  limitation?: number[][];
  /** One must hold. */
  otherLimitation?: number[][];
  /** The first is a row that must have been bought before. */
  prevId?: number[];
}

/** How an item can be bought at once, for a price that rises with each purchase. */
export interface ItemPriceRow {
  itemId: number;
  costItemId: number;
  /** By the purchases made before; the second value is the cost. */
  price: [itemId: number, amount: number][];
  /** 0 for what cannot be bought so. */
  quota: number;
  quotaNumber: number;
}
