import { application } from '#engine/application';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Sprite } from '#engine/ui/sprite';
import { setLayer } from '#state/utils';
import { setItemIcon } from '#ui/widgets/item-icon';

const SIZE = 56;
const APART = 90;

/** Some icons of an item jump out of a node and fly to another one; `over` holds them meanwhile. */
export function flyItems(itemId: number, from: Node, to: Node, over: Node, count = 5): void {
  const start = over.fromWorld(from.worldPosition);
  const goal = over.fromWorld(to.worldPosition);
  for (let i = 0; i < count; i++) {
    const node = new Node('fly');
    const sprite = node.addComponent(Sprite);
    Object.assign(node, { width: SIZE, height: SIZE });
    setItemIcon(sprite, itemId);
    setLayer(node, over);
    node.setPosition(start.x, start.y);
    over.addChild(node);
    const aside = () => (application.random() - 0.5) * APART;
    tween(node)
      .to(0.25, { x: start.x + aside(), y: start.y + 40 + aside() }, 'quadOut')
      .delay(0.05 * i)
      .to(0.55, { x: goal.x, y: goal.y }, 'quadIn')
      .call(() => node.destroy())
      .start();
  }
}
