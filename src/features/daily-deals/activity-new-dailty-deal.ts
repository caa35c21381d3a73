/*
 * Shows one fixed row of the shop with its first reward and its price, and buys it on a tap. init
 * has to run first, since it finds the row that the purchase uses; without a row both do nothing.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { worthOf } from '#features/shop/goods/price-tag';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { ShopRow } from '#ui/common/shop/shop-row';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';

/**
 * The feature's FLASH_SALE holds the same id and decides whether the entrance is there, so the two
 * must change together.
 */
const GOODS = 10_008;

/** One bargain a day. */
export class ActivityNewDailtyDeal extends ViewObject {
  title = ref(Label);
  rewardItem = ref(Sprite);
  amount = ref(Label);
  price = ref(Label);
  #row: ShopRow | undefined;

  init(): void {
    this.#row = sysData.sysShop.findByIdShopRef(GOODS);
    if (!this.#row) return;
    const { name, rewards, canMoney, amount: price } = this.#row;
    const [itemId = 0, amount = 0] = rewards[0] ?? [];
    this.title.text = name;
    setItemIcon(this.rewardItem, itemId);
    this.amount.text = String(amount);
    // For money the amount is the id of a price row; otherwise it is the price itself, and 0 reads
    // as free.
    if (canMoney === 1) this.price.text = worthOf(`¥${sysData.sysShop.findById(price)?.price ?? ''}`);
    else this.price.text = price > 0 ? String(price) : '免费';
  }

  onclickBuy(): void {
    if (!this.#row) return;
    playerData.shop.shopBuy(this.#row, () => {
      overallEventTarget.emit('HomeEnterUpdate');
      // The purchase is answered later, when the player may have closed the view already.
      if (this.valid) this.close();
    });
  }
}
