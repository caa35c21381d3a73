import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';

/** A text that rises, fades and is gone. Each copy serves once. */
export class TipsLabel extends Component {
  label = ref(Label);
  /** The ground, as high as the text needs. */
  icon = ref(Sprite);
  /** Counted from the uppermost, 0. */
  line = 0;

  showMsg(text: string): void {
    const { node, label } = this;
    label.text = text;
    label.layoutNow();
    this.icon.node.height = label.node.height - 6;
    node.opacity = 255;
    tween(node)
      .by(0.2, { y: 40 })
      .delay(1.2)
      .call(() => node.destroy())
      .start();
    // Still under way when the tip goes, so that it goes unseen.
    tween(node).delay(0.7).to(1.2, { opacity: 0 }).start();
  }
}
