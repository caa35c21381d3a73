/*
 * Finds the gifts of the chain that are offered now and tells whether a free one can still be
 * taken. The page and the red dot both build on the same list, so they agree on what is offered.
 */
import { isChainOffered } from '#features/shop/chain';
import { playerData } from '#state/player-data';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import type { ShopRow } from '#ui/common/shop/shop-row';

/**
 * This merging only tells the compiler of the field; the class is handed over under the same name
 * in the feature's player entry.
 */
declare module '#state/player-data' {
  interface PlayerData {
    buyoutGiftData: BuyoutGiftData;
  }
}

/**
 * Totals over all purchases decide. A row with a quotaExtend of 5 drops out at the fifth purchase,
 * and a row that names it in prevId takes its place.
 */
export function offeredGifts(): ShopRow[] {
  const rows = sysData.sysShop.findByTypeShopRef(_ShopType.CHAIN);
  return rows.filter(row => isChainOffered(row, rows, id => playerData.shop.getNumBuyTotal(id)));
}

export class BuyoutGiftData {
  /** A free gift is left. */
  checkBuyoutGiftRed(): boolean {
    // Two counts are at work: the total picks the rows on offer, while the buy limit tells whether
    // a free one is used up.
    return offeredGifts().some(
      ({ id, amount, quotaNumber }) => amount === 0 && playerData.shop.getBuyLimit(id) < quotaNumber,
    );
  }
}
