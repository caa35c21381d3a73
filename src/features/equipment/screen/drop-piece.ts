import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { changeNumToK } from '#state/utils';
import { setItemIcon } from '#ui/widgets/item-icon';

/** Some money or experience that falls out of the box. */
export class DropPiece extends Component {
  icon = ref(Sprite);
  amount = ref(Label);

  /** Lies for a moment, so that one can read it. */
  fly(itemId: number, amount: number, counter: Node): void {
    const { node } = this;
    setItemIcon(this.icon, itemId);
    this.amount.text = `+${changeNumToK(amount, 0)}`;
    const { x, y } = node.parent!.fromWorld(counter.worldPosition);
    node.setScale(0.3);
    tween(node)
      .to(0.2, { scale: 1 }, 'quadOut')
      .delay(0.5)
      .to(0.5, { x, y, scale: 0.6 }, 'quadIn')
      .call(() => node.destroy())
      .start();
  }
}
