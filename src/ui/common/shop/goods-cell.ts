/*
 * Draws one shop row and carries out its purchase, while the subclass decides what follows. `fill`
 * stores the row, and the status and both click handlers read it from there; before that they do
 * nothing. Each way to buy, whether direct, after a video or through the number dialog, ends in
 * `#done`, which calls `bought` if the cell still exists.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from '../../views/view-manage';
import { setItemIcon } from '../../widgets/item-icon';
import { PropItem } from '../../widgets/prop-item';
import { watchVideo } from '../../widgets/video';
import { openAddShop } from './common-add-shop';
import type { ShopRow } from './shop-row';
import { priceOf, standingOf } from './shop-rules';

const FREE_GOODS_VIDEO = 1702;

/** What a shop sells, with its price, its limit and the button that buys it. */
export abstract class GoodsCell extends Component {
  titleTxt = ref(Label);
  itemParent = ref(Node);
  priceTxt = ref(Label);
  /** The limit. */
  tipsTxt = ref(Label);
  freeBtn = ref(Node);
  buyBtn = ref(Node);
  icon_buy = ref(Sprite);
  buyRed = ref(Node);
  /** Sold out or taken. */
  promptNode = ref(Node);
  /** The price is a video. */
  bofangNode = ref(Node);
  protected row: ShopRow | null = null;
  /** Points to goods for the premium currency. */
  protected magaRed = false;

  /** The purchase is done. */
  protected abstract bought(row: ShopRow): void;

  protected fill(row: ShopRow, magaRed = false): void {
    this.row = row;
    this.magaRed = magaRed;
    this.titleTxt.text = row.name;
    PropItem.showItems(this.itemParent, row.rewards);
    this.refreshStatus();
  }

  /**
   * Works from the stored row and the current purchase counts, so it can run again without `fill`.
   */
  refreshStatus(): void {
    const { row } = this;
    if (!row) return;
    // For a free row `canBuy` is false and one purchase is enough for `isSoldOut`, so it shows the
    // free button until it was taken and never the buy button.
    const { isFree, isSoldOut, canBuy, limit } = standingOf(row);
    this.promptNode.active = isSoldOut;
    this.freeBtn.active = isFree && !isSoldOut;
    this.bofangNode.active = isFree && row.extra === 1;
    this.buyBtn.active = canBuy;
    this.tipsTxt.node.active = limit !== '';
    this.tipsTxt.text = limit;
    this.priceTxt.text = priceOf(row);
    // The hint depends on the currency alone and stays on goods that are sold out.
    this.buyRed.active = this.magaRed && row.itemId === ItemIdStatic.ItemIdGold;
    // On a money row `amount` names a price row and no item is paid, so there is no currency icon.
    const currency = row.canMoney === 1 ? undefined : sysData.sysItem.getItemCfg(row.itemId);
    this.icon_buy.node.active = !!currency;
    if (currency) setItemIcon(this.icon_buy, row.itemId);
  }

  onFreeBtnClickCB(): void {
    const { row } = this;
    if (!row) return;
    if (row.extra !== 1) {
      this.#buy(row);
      return;
    }
    // The purchase waits in the callback; a video that fails leaves the goods untouched.
    watchVideo(FREE_GOODS_VIDEO, () => this.#buy(row));
  }

  /**
   * The order of the checks matters. A sold-out row gets only a tip, money rows and rows without a
   * price are bought once directly, and what remains has an item price above 0, by which the
   * dialog can divide.
   */
  onBuyBtnClickCB(): void {
    const { row } = this;
    if (!row) return;
    // Some shops keep the button at the limit.
    if (standingOf(row).isSoldOut) viewManage.showTips(`${row.name}购买次数已达到上限`);
    else if (row.canMoney === 1 || row.amount <= 0) this.#buy(row);
    else openAddShop(row, () => this.#done(row));
  }

  /**
   * The row travels along as an argument, so the right one is reported even if the cell was filled
   * with another in the meantime.
   */
  #buy(row: ShopRow): void {
    playerData.shop?.shopBuy(row, () => this.#done(row));
  }

  /** The list may be gone by now. */
  #done(row: ShopRow): void {
    if (this.valid) this.bought(row);
  }
}
