import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { viewManage } from '../views/view-manage';
import { ViewObject } from '../views/view-object';
import { setItemIcon } from './item-icon';
import { showItemInfo } from './item-info';

/** Where currencies can be bought: a tab of the shop, and the function that opens it there. */
const GOODS = { tab: 1, functionId: Functions.GOODS_SHOP };
const GOLD = { tab: 7, functionId: Functions.GOLD_SHOP };
const shops = new Map<number, typeof GOODS | typeof GOLD>([
  [ItemIdStatic.ItemIdCoin, GOODS],
  [ItemIdStatic.ItemIdSpeedUp, GOODS],
  [ItemIdStatic.ItemIdGold, GOLD],
  [ItemIdStatic.ItemIdGoldEx, GOLD],
]);

interface ShopView extends ViewObject {
  init(tab: number): void;
}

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
    this.btn.active = mayBuy && !!shop && sysData.sysFuncOpen.hasScreen(shop.functionId);
  }

  updateData({ id }: { id: number }): void {
    if (id === this.itemid) this.init(id, this.inittype, this._max);
  }

  onclickButton(): void {
    const shop = shops.get(this.itemid);
    if (!this.btn.active || playerData.isReview || !shop) {
      showItemInfo({ itemId: this.itemid, amount: 0 }, false);
      return;
    }
    const open = viewManage.layer0.child('shop_view')?.getComponent(ViewObject);
    if (open) (open as ShopView).init(shop.tab);
    else if (shop === GOLD) sysData.sysFuncOpen.goHome(shop.functionId, this.itemid);
    else sysData.sysFuncOpen.goHome(shop.functionId);
  }

  onclickItem(): void {
    showItemInfo({ itemId: this.itemid, amount: this.#amount });
  }

  get #amount(): number {
    return playerData.bag?.getAmount(this.itemid) ?? 0;
  }
}
