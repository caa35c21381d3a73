import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { setItemIcon } from './item-icon';
import { showItemInfo } from './item-info';

/** Where currencies can be bought. */
const shops = new Map<number, FunctionOpenId>([
  [ItemIdStatic.ItemIdCoin, Functions.GOODS_SHOP],
  [ItemIdStatic.ItemIdSpeedUp, Functions.GOODS_SHOP],
  [ItemIdStatic.ItemIdGold, Functions.GOLD_SHOP],
  [ItemIdStatic.ItemIdGoldEx, Functions.GOLD_SHOP],
]);

/** How much the player has of one thing, with a way to the shop for what can be bought there. */
export class QuantityItem extends Component {
  icon = ref(Sprite);
  num = ref(Label);
  /** The plus button. */
  btn = ref(Node);
  itemid = 0;
  inittype = true;
  /** Shown after the amount; 0 for none. */
  _max = 0;
  /** Runs at each tap, which then leads to no shop and explains nothing. */
  clicked: (() => void) | null = null;

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.updateData, this);
    // Filled before it was shown, it has heard of no change since.
    if (this.itemid) this.updateData({ id: this.itemid });
  }

  init(itemId: number, mayBuy = true, max = 0): void {
    this.itemid = itemId;
    this.inittype = mayBuy;
    this._max = max;
    setItemIcon(this.icon, itemId);
    const amount = changeNumToK(this.#amount, 1);
    this.num.text = max === 0 ? amount : `${amount} / ${max}`;
    const shop = shops.get(itemId);
    this.btn.active = mayBuy && !!shop && sysData.sysFuncOpen.hasScreen(shop);
  }

  updateData({ id }: { id: number }): void {
    if (id === this.itemid) this.init(id, this.inittype, this._max);
  }

  onclickButton(): void {
    if (this.clicked) {
      this.clicked();
      return;
    }
    const shop = shops.get(this.itemid);
    if (!this.btn.active || playerData.isReview || !shop) {
      showItemInfo({ itemId: this.itemid, amount: 0 }, false);
      return;
    }
    sysData.sysFuncOpen.goHome(shop);
  }

  onclickItem(): void {
    if (this.clicked) this.clicked();
    else showItemInfo({ itemId: this.itemid, amount: this.#amount });
  }

  get #amount(): number {
    return playerData.bag?.getAmount(this.itemid) ?? 0;
  }
}
