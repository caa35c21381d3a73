/*
 * Looks up a shop row by id, fills the inherited cell with it and shows whether it costs the
 * premium currency; after a purchase it has the view draw its list again.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { GoodsCell } from './goods-cell';

/** One of the goods of an exchange shop. */
export class CommonExchangeShopItem extends GoodsCell {
  /** It costs the premium currency. */
  gouyuNode = ref(Node);
  #view: { updateView(): void } | null = null;

  /**
   * An id without a row leaves the cell as it was.
   */
  initShop(shopId: number, view: { updateView(): void }, magaRed: boolean): void {
    const row = sysData.sysShop?.findByIdShopRef(shopId);
    if (!row) return;
    this.#view = view;
    this.gouyuNode.active = row.itemId === ItemIdStatic.ItemIdGold;
    this.fill(row, magaRed);
  }

  protected override bought(): void {
    this.#view?.updateView();
  }
}
