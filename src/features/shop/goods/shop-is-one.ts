import { Component } from '#engine/component';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { setItemIcon } from '#ui/widgets/item-icon';
import type { SubscriptRow } from '../rows';

/** A word over the corner of goods, such as "首充 双倍". */
export class ShopIsOne extends Component {
  itemicon = ref(Sprite);
  text = ref(Label);
  text1 = optional(Label);

  init({ itemId, text, text1 = '' }: SubscriptRow): void {
    this.itemicon.node.active = !!itemId;
    if (itemId) setItemIcon(this.itemicon, itemId);
    this.text.text = text;
    if (!this.text1) return;
    this.text1.text = text1;
    this.text1.node.active = text1 !== '';
  }

  /** By the number of its row; 0 for none. */
  show(subscriptId: number): void {
    const row = sysData.sysShop.findByIdGiftSubscript(subscriptId);
    this.node.active = row !== undefined;
    if (row) this.init(row);
  }
}

/** The row of the words on goods; 0 for none. What they promise for the first purchase is over with it. */
export function subscriptOf({ id, super: subscript = 0, firstRewards = [] }: ShopRow): number {
  const isUsed = (firstRewards[0]?.length ?? 0) > 1 && playerData.shop.getNumBuyTotal(id) > 0;
  return isUsed ? 0 : subscript;
}
