/*
 * Turns a list of shop ids into cells below one currency display, and keeps that list so that it
 * can be drawn again. `ShopInfoUpdate` repeats `init` with the same hint, while a cell that sold
 * something calls `updateView`, which repeats it without the hint.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { RowList } from '../../kit/row-list';
import { ViewObject } from '../../views/view-object';
import { QuantityItem } from '../../widgets/quantity-item';
import { CommonExchangeShopItem } from './common-exchange-shop-item';
import { isOnShow, isUnlocked, sortShopRef } from './shop-rules';

/** Sells chosen rows of the shop table for one currency. */
export class CommonExchangeShopView extends ViewObject {
  content = ref(RowList);
  costItem = ref(QuantityItem);
  title = ref(Label);
  _shopList: readonly number[] = [];
  /** Points to goods for the premium currency, until something was bought. */
  _magaRed = false;

  override onLoad(): void {
    overallEventTarget.on('ShopInfoUpdate', () => this.init(this._shopList, this._magaRed), this);
  }

  init(shopIds: readonly number[], magaRed = false): void {
    this._shopList = shopIds;
    this._magaRed = magaRed;
    // Ids that the table lacks yield an empty array and so drop out.
    const rows = shopIds.flatMap(id => sysData.sysShop?.findByIdShopRef(id) ?? []);
    // The first row found decides the currency, even if the filter below hides that row.
    const currency = rows[0]?.itemId ?? 0;
    this.costItem.node.active = currency !== 0;
    if (currency !== 0) this.costItem.init(currency);
    const shown = sortShopRef(rows).filter(row => isOnShow(row) && isUnlocked(row));
    this.content.showRows(shown, CommonExchangeShopItem, (cell, { id }) => cell.initShop(id, this, magaRed));
  }

  updateView(): void {
    this.init(this._shopList);
  }
}
