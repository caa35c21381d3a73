/*
 * Shows an item with its count and lets a gain or loss drift above it before the count takes the
 * new value. init() may be called at each change of the bag: it compares the new amount with the
 * one on display and chooses between animation and plain text.
 */
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { changeNumToK, type DisplayItem } from '#state/utils';
import { ItemCell } from '#ui/kit/item-cell';
import { setItemIcon } from '#ui/widgets/item-icon';
import { showItemInfo } from '#ui/widgets/item-info';

const GAIN = '#47f120';
const LOSS = '#fb3939';
const RISE = 20;

/** How much the player has of something for his manor. A change shows above the count, which then follows. */
export class ManorPropItem extends Component {
  cell = ref(ItemCell);
  addAmount = ref(Label);
  _itemData: DisplayItem | null = null;
  /**
   * The amount on display. It stays behind `_itemData` while a change is shown: at 100, an init()
   * with 130 shows +30, and one with 150 before the end shows +50.
   */
  _oldValue = 0;

  init(item: DisplayItem): void {
    if (this._itemData?.itemId !== item.itemId) this.#showItem(item.itemId);
    const isShowing = this._itemData?.amount === item.amount && this.addAmount.node.active;
    this._itemData = item;
    // The same amount again must not restart a running animation.
    if (isShowing) return;
    const change = item.amount - this._oldValue;
    // From 0, as at the first drawing, the amount is set without animation.
    if (this._oldValue !== 0 && change !== 0) this.#showChange(change);
    else this.#showAmount();
  }

  #showAmount(): void {
    const { amount } = this._itemData!;
    this._oldValue = amount;
    this.cell.count.text = changeNumToK(amount, 1);
    stopTweens(this.addAmount.node);
    this.addAmount.node.active = false;
  }

  #showItem(itemId: number): void {
    setItemIcon(this.cell.icon, itemId);
    this.cell.quality = sysData.sysItem.qualityOf(itemId);
  }

  #showChange(change: number): void {
    const { addAmount: label } = this;
    const { node } = label;
    label.color = change > 0 ? GAIN : LOSS;
    label.text = `${change > 0 ? '+' : '-'}${changeNumToK(Math.abs(change), 1)}`;
    stopTweens(node);
    node.active = true;
    node.opacity = 255;
    node.y = RISE;
    tween(node).by(0.6, { y: -RISE }).start();
    // Runs beside the movement: 0.3 seconds of waiting and 0.3 of fading end together with its
    // 0.6, and only then does the count follow.
    tween(node)
      .delay(0.3)
      .to(0.3, { opacity: 0 })
      .call(() => this.#showAmount())
      .start();
  }

  onclickItem(): void {
    if (this._itemData) showItemInfo(this._itemData);
  }
}
