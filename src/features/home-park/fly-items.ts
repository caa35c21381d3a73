import { application } from '#engine/application';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Sprite } from '#engine/ui/sprite';
import { setLayer } from '#state/utils';
import { setItemIcon } from '#ui/widgets/item-icon';

const SIZE = 56;
const APART = 100;
/** Seconds of each half of a bounce. */
const BOUNCE = 0.2;

/** Some icons of an item bounce where a node is and fly to another one; `over` holds them meanwhile. */
export function flyItem(itemId: number, from: Node, to: Node, over: Node, count = 5): void {
  const start = over.fromWorld(from.worldPosition);
  const goal = over.fromWorld(to.worldPosition);
  for (let i = 0; i < count; i++) {
    const node = new Node('fly');
    const sprite = node.addComponent(Sprite);
    Object.assign(node, { width: SIZE, height: SIZE });
    setItemIcon(sprite, itemId);
    setLayer(node, over);
    const aside = () => (application.random() - 0.5) * APART;
    node.setPosition(start.x + aside(), start.y + aside());
    over.addChild(node);
    tween(node)
      .by(BOUNCE, { y: 100 }, 'quadOut')
      .by(BOUNCE, { y: -100 }, 'quadIn')
      .by(BOUNCE, { y: 50 }, 'quadOut')
      .by(BOUNCE, { y: -50 }, 'quadIn')
      .to(0.6, { x: goal.x, y: goal.y }, 'quadIn')
      .call(() => node.destroy())
      .start();
  }
}
