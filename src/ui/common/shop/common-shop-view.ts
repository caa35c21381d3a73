/*
 * Lists the rows of one shop type with their currencies and keeps track of the chosen row. `init`
 * sets the type and draws everything; `ShopInfoUpdate` draws only the rows again. A tap on a cell
 * and a finished purchase both arrive in `#choose`, which stores the row, redraws, and then tells
 * the owner through `callback` and the guide.
 */
import { Node } from '#engine/node';
import { copyNode } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { RowList } from '../../kit/row-list';
import { FullScreenView } from '../../views/full-screen-view';
import { QuantityItem } from '../../widgets/quantity-item';
import { ShopGuide } from '../slots';
import { CommonShopItem } from './common-shop-item';
import type { ShopRow } from './shop-row';
import { isOnShow, isUnlocked, sortShopRef } from './shop-rules';

/** All that a shop of one type sells. Also a page of other views. */
export class CommonShopView extends FullScreenView {
  content = ref(RowList);
  title = ref(Label);
  /** Currency bars; the first is the template of the others. */
  costItemLayout = ref(Node);
  _shopType = 0;
  /** Rows whose conditions fail are hidden. */
  _hideLimit = true;
  /** The chosen row. */
  _selectId = 0;
  /** Runs after a row was chosen or bought. */
  callback: (() => void) | null = null;

  override onLoad(): void {
    overallEventTarget.on('ShopInfoUpdate', this.refresh, this);
  }

  init(shopType: number, hideLimit = true): void {
    this._shopType = shopType;
    this._hideLimit = hideLimit;
    this.#showCurrencies();
    this.createShopItem();
  }

  setTitle(title: string): void {
    this.title.text = title;
  }

  override refresh(): void {
    // Type 0 means that `init` has not run yet, so an early event draws nothing.
    if (this._shopType) this.createShopItem();
  }

  createShopItem(): void {
    const all = sysData.sysShop?.findByTypeShopRef(this._shopType) ?? [];
    // `hideLimit` lifts only the conditions of `isOnShow`; a row that follows upon another
    // purchase stays hidden either way.
    const rows = sortShopRef(all).filter(row => (!this._hideLimit || isOnShow(row)) && isUnlocked(row));
    // A choice already made survives a redraw; only without one does the first row shown become
    // the choice.
    this._selectId ||= rows[0]?.id ?? 0;
    this.content.showRows(rows, CommonShopItem, (cell, row) => {
      cell.setData(row);
      cell.setSelect(row.id === this._selectId);
      cell.clickCallback = this.#choose;
    });
    this.getComponent(ShopGuide)?.checkGuide(this._shopType, rows);
  }

  override onDestroy(): void {
    overallEventTarget.emit('CommonShopClose');
  }

  #choose = (row: ShopRow): void => {
    // The id must be stored before `init`, whose redraw marks the chosen cell by it.
    this._selectId = row.id;
    this.init(this._shopType, this._hideLimit);
    this.callback?.();
    this.getComponent(ShopGuide)?.exeGuide(this._shopType, row);
  };

  #showCurrencies(): void {
    const { children } = this.costItemLayout;
    const currencies = sysData.sysShop?.getShopRefCostItem(this._shopType) ?? [];
    // Bars are reused, so those left from an earlier draw must go dark first.
    for (const bar of children) bar.active = false;
    // Empty ids go before the counting, so that the bars have no gaps: [0, 1006, 1002] fills bars
    // 0 and 1.
    for (const [i, itemId] of currencies.filter(itemId => !!itemId).entries()) {
      const bar = children[i] ?? copyNode(children[0]!);
      if (!bar.parent) this.costItemLayout.addChild(bar);
      bar.active = true;
      bar.getComponent(QuantityItem)?.init(itemId!, false);
    }
  }
}
