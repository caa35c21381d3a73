/*
 * Shows one gift of the shop and sells it. show hides the whole node when there is no gift or the
 * shop has no row for it. onclickBuy looks the row up again and has show redraw everything after
 * the purchase.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ActiveGiftRow } from '#features/activities/rows';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { priceOf, standingOf } from '#ui/common/shop/shop-rules';
import { PropItem } from '#ui/widgets/prop-item';

/** What the shop offers on this day of an event. */
export class DayGift extends Component {
  giftName = ref(Label);
  items = ref(Node);
  buyBtn = ref(Node);
  price = ref(Label);
  soldOut = ref(Node);
  #gift: ActiveGiftRow | undefined;

  show(gift: ActiveGiftRow | undefined): void {
    this.#gift = gift;
    const row = gift && sysData.sysShop.findByIdShopRef(gift.shopId);
    this.node.active = !!row;
    if (!row) return;
    const { canBuy, isSoldOut } = standingOf(row);
    this.giftName.text = row.name;
    PropItem.showItems(this.items, row.rewards);
    this.price.text = priceOf(row);
    this.buyBtn.active = canBuy;
    this.soldOut.active = isSoldOut;
  }

  onclickBuy(): void {
    const row = sysData.sysShop.findByIdShopRef(this.#gift?.shopId ?? 0);
    // The callback may come after the component is gone, hence the check of valid. It reads #gift
    // only then, so it redraws the gift that is current at that moment.
    if (row) playerData.shop?.shopBuy(row, () => this.valid && this.show(this.#gift));
  }
}
