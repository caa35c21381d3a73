import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showYuan } from '#features/shop/goods/price-tag';
import type { DisplayItem } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

/** Before the purchase of a tier: what it brings at once, and what later. */
export class ActivityEnvisageView extends ViewObject {
  title = ref(Label);
  nowPart = ref(Node);
  now = ref(Node);
  laterPart = ref(Node);
  later = ref(Node);
  priceLb = ref(Label);
  priceIcon = ref(Sprite);
  rebateLb = ref(Label);
  onclickBuyCallback: (() => void) | null = null;

  /** The price in yuan, and what all of it is worth in percent of that. */
  init(
    now: readonly DisplayItem[],
    later: readonly DisplayItem[],
    title: string,
    price: number,
    rebate: number,
  ): void {
    this.title.text = title;
    this.nowPart.active = now.length > 0;
    this.laterPart.active = later.length > 0;
    PropItem.showItems(this.now, now);
    PropItem.showItems(this.later, later);
    showYuan(price, this.priceLb, this.priceIcon);
    this.rebateLb.text = `返利\n${rebate}%`;
  }

  onclickBuy(): void {
    this.close();
    this.onclickBuyCallback?.();
  }
}
