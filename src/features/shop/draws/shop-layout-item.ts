import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { setItemIcon } from '#ui/widgets/item-icon';

/** A cost in up to two items, such as the tickets that the player has and gold for the rest. */
export class ShopLayoutItem extends Component {
  parts = refs(Node);
  icons = refs(Sprite);
  labels = refs(Label);

  init(firstId: number, firstAmount: number, secondId: number, secondAmount: number): void {
    this.#show(0, firstId, firstAmount);
    this.#show(1, secondId, secondAmount);
  }

  #show(part: number, itemId: number, amount: number): void {
    this.parts[part]!.active = amount !== 0;
    if (amount === 0) return;
    setItemIcon(this.icons[part]!, itemId);
    this.labels[part]!.text = String(amount);
  }
}
