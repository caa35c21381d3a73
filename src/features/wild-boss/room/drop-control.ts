import { application } from '#engine/application';
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { WildBossDropItem } from '#features/drops/wild-boss-drop-item';
import type { ItemChange } from '#messages/records/item-change';
import type { WildBossMapRole } from './wild-boss-map-role';

/** So many are seen. */
const MOST = 10;
/** Seconds: for which they lie there, and between one and the next. */
const LIES = 1.2;
const NEXT = 0.06;
/** How far they fall from the boss, and how high they leap. */
const SCATTER = { x: 260, y: 130 };
const LEAP = 220;
/** From this quality on they shine. */
const BRIGHT = [4, 5, 6, 7, 8, 9, 10];

/** What a fallen boss leaves lies around it, and flies to the player's hero. */
export class DropControl extends Component {
  drop = ref(Prefab);

  async dropAward(items: readonly ItemChange[], boss: Node, hero: WildBossMapRole | null): Promise<void> {
    const ground = boss.parent;
    if (!ground || !hero) return;
    const thrown = items
      .slice(0, MOST)
      .map((item, i) => this.#throw(item, i * NEXT, boss, ground, hero.node));
    await Promise.all(thrown);
  }

  async #throw(item: ItemChange, start: number, boss: Node, ground: Node, hero: Node): Promise<void> {
    const node = instantiate(this.drop);
    const piece = node.getComponent(WildBossDropItem)!;
    piece.initData(item, { Special: BRIGHT });
    node.setPosition(boss.x, boss.y + 60);
    ground.addChild(node);
    const way = {
      x: SCATTER.x * (2 * application.random() - 1),
      y: -SCATTER.y * application.random() - 60,
    };
    const leap = tween(node)
      .delay(start)
      .during(0.45, share =>
        node.setPosition(
          boss.x + way.x * share,
          boss.y + 60 + way.y * share + LEAP * 4 * share * (1 - share),
        ),
      )
      .delay(LIES);
    await new Promise<void>(done => leap.call(done).start());
    if (node.ending) return;
    await piece.flyDropItem(hero.worldPosition);
    node.destroy();
  }
}
