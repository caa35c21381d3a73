import { application } from '#engine/application';
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import type { ItemChange } from '#messages/records/item-change';
import { ItemIdStatic } from '#state/public-def/items';
import { andomSplit } from '#state/utils';
import { setItemIcon } from '#ui/widgets/item-icon';

const { ItemIdCoin, ItemIdExp } = ItemIdStatic;

/** Only these fall apart. */
const piled: readonly number[] = [ItemIdExp, ItemIdCoin];

/** How far from the middle piles may fall. */
const SCATTER = { x: 200, y: 50 };

/** A place in world units; nothing for items that have no counter. */
export type CounterOf = (itemId: number) => Readonly<Vec2> | undefined;

/** A pile of money or experience that flies to its counter. */
export class DropItem extends Component {
  icon = ref(Sprite);
  numlabel = ref(Label);

  init(itemId: number, amount: number): void {
    setItemIcon(this.icon, itemId);
    this.numlabel.text = `+${amount}`;
  }

  /** Lies for a moment, so that one can read it. Where to is asked when it sets out: the picture may move meanwhile. */
  onAnimation(goal: () => Readonly<Vec2>): void {
    const { node, numlabel } = this;
    tween(node)
      .by(0.5, { y: 10 })
      .delay(0.2)
      .call(() => {
        numlabel.node.active = false;
        const { x, y } = node.parent!.fromWorld(goal());
        tween(node)
          .to(0.6, { x, y }, 'quadIn')
          .call(() => node.destroy())
          .start();
      })
      .start();
  }
}

const around = (most: number) => (2 * application.random() - 1) * most;

/** Money and experience fall apart around a place of the holder, in piles that add up to the amounts. */
export function scatter(
  items: readonly ItemChange[],
  holder: Node,
  pile: Prefab,
  counterOf: CounterOf,
  middle: Readonly<Vec2> = { x: 0, y: 0 },
): void {
  for (const { itemId = 0, amount = 0 } of items) {
    const counter = piled.includes(itemId) ? counterOf(itemId) : undefined;
    if (!counter) continue;
    for (const part of andomSplit(amount)) {
      const node = instantiate(pile);
      const piece = node.getComponent(DropItem)!;
      piece.init(itemId, part);
      node.setPosition(middle.x + around(SCATTER.x), middle.y + around(SCATTER.y));
      holder.addChild(node);
      piece.onAnimation(() => counterOf(itemId) ?? counter);
    }
  }
}
