import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { WildBossDropItem } from '#features/drops/wild-boss-drop-item';
import type { ItemChange } from '#messages/records/item-change';
import type { WalkGround } from '#ui/walk/walk-ground';

/** So many are seen. */
const MOST = 10;
/** Seconds: for which they lie there, and between one and the next. */
const LIES = 1.2;
const NEXT = 0.06;
/** How far they fall from the boss, in rows so that their names can be read, and how high they leap. */
const SCATTER = { x: 290, y: 85 };
const ROWS = 3;
const LEAP = 220;
/** From this quality on they shine. */
const BRIGHT = [4, 5, 6, 7, 8, 9, 10];

/** What a fallen boss leaves lies around it, and flies to the player's hero. */
export class DropControl extends Component {
  drop = ref(Prefab);

  /** In front of all who stand there. */
  async dropAward(items: readonly ItemChange[], boss: Node, { stage, hero }: WalkGround): Promise<void> {
    if (!hero) return;
    const middle = stage.fromWorld(boss.worldPosition);
    const shown = items.slice(0, MOST);
    const thrown = shown.map((item, i) => {
      const node = instantiate(this.drop);
      node.getComponent(WildBossDropItem)!.initData(item, { Special: BRIGHT });
      stage.addChild(node);
      const x = SCATTER.x * ((2 * i + 1) / shown.length - 1);
      return this.#throw(node, i * NEXT, middle, { x, y: -60 - SCATTER.y * (i % ROWS) }, hero.node);
    });
    await Promise.all(thrown);
  }

  async #throw(node: Node, start: number, { x, y }: Vec2, way: Vec2, hero: Node): Promise<void> {
    node.setPosition(x, y + 60);
    const leap = tween(node)
      .delay(start)
      .during(0.45, share =>
        node.setPosition(x + way.x * share, y + 60 + way.y * share + LEAP * 4 * share * (1 - share)),
      )
      .delay(LIES);
    await new Promise<void>(done => leap.call(done).start());
    if (node.ending) return;
    await node.getComponent(WildBossDropItem)!.flyDropItem(hero.worldPosition);
    node.destroy();
  }
}
