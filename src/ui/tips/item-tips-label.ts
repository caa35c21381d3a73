import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { nameForPlayer } from '#ui/common/items/item-texts';
import { itemPicture } from '#ui/widgets/item-icon';

/** An item gained, which rises and fades. Each copy serves once. */
export class ItemTipsLabel extends Component {
  label = ref(Label);
  icon = ref(Sprite);

  /** Shows nothing before the picture is there, or has failed to come. */
  async showMsg([itemId, amount]: ItemPair): Promise<void> {
    const { node } = this;
    const item = sysData.sysItem.getItemCfg(itemId);
    this.label.text = `${item ? nameForPlayer(item) : ''}+${amount}`;
    node.setPosition(0, -40, 0);
    node.opacity = 0;
    await setSprite(this.icon, item ? itemPicture(item) : '');
    node.opacity = 255;
    tween(node).by(0.2, { y: 40 }).start();
    tween(node)
      .to(1.2, { opacity: 0 })
      .call(() => node.destroy())
      .start();
  }
}
