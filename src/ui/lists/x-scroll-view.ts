import { Component, type Reshaped } from '#engine/component';
import { guarded } from '#engine/errors';
import { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import type { RefTarget } from '#engine/refs';
import { type Arranged, arrangement } from '#engine/ui/arrange';
import type { ScrollView } from '#engine/ui/scroll-view';
import type { Rect } from '#engine/vec3';
import { Pools } from './pools';
import { XScrollContainer } from './x-scroll-container';

/** Rows are made this many at a time. */
const BATCH = 10;

/**
 * A list of any length: each entry has a light slot, and only slots in sight hold a row. Rows come and go while a frame
 * is laid out, so that what has been scrolled into sight is there when the frame is drawn.
 */
export class XScrollView {
  readonly nodePools = new Pools();
  readonly myRect: Rect = { x: 0, y: 0, width: 0, height: 0 };
  readonly #watch: ListWatch;
  #slots: XScrollContainer[] = [];

  /** The list ends with the node of its scroll view. */
  constructor(readonly scrollView: ScrollView) {
    this.#watch = scrollView.node.addComponent(ListWatch);
    this.#watch.follow(this);
    this.getRect();
  }

  /** A new slot at the end, to be given its entry and a callback that fills the row. */
  add<T = unknown>(prefab: Prefab): XScrollContainer<T> {
    if (!this.nodePools.pool(prefab.uuid)) {
      const end = (row: Node) => row.destroy();
      this.nodePools.newPool(prefab.uuid, () => instantiate(prefab), BATCH, end);
    }
    const node = new Node('xitem');
    node.setSize(prefab.width, prefab.height);
    const slot = node.addComponent(XScrollContainer<T>);
    slot.itemUUID = prefab.uuid;
    slot.initRect(this);
    this.scrollView.content.addChild(node);
    this.#slots.push(slot as XScrollContainer);
    this.ask();
    return slot;
  }

  /** In place of all there was: a row for each entry, filled through a component of the row. */
  showRows<T, Row extends Component>(
    entries: readonly T[],
    prefab: Prefab,
    type: RefTarget<Row>,
    fill: (row: Row, entry: T, index: number) => void,
  ): void {
    this.clear();
    for (const [index, entry] of entries.entries()) {
      const slot = this.add<T>(prefab);
      slot.data = entry;
      slot.initCallback = () => fill(slot.scrollItem!.getComponent(type)!, slot.data, index);
    }
  }

  flush(): void {
    this.ask();
  }

  /** The rows stay for the next filling. */
  clear(): void {
    this.keep(0);
  }

  /** Only so many slots stay, from the first one on. */
  keep(count: number): void {
    for (const slot of this.#slots.splice(count)) {
      if (slot.isDisplay) this.freeItem(slot);
      slot.node.destroy();
    }
  }

  /** Rows in sight go with their slots. */
  destroy(): void {
    this.nodePools.destroyAll();
  }

  /** In world units. */
  getRect(): Rect {
    const { node } = this.scrollView;
    const { x, y } = node.worldPosition;
    this.myRect.x = x - node.width / 2;
    this.myRect.y = y - node.height / 2;
    this.myRect.width = node.width;
    this.myRect.height = node.height;
    return this.myRect;
  }

  createItem(uuid: string): Node | null {
    return this.nodePools.allocc(uuid);
  }

  freeItem(slot: XScrollContainer): void {
    const row = slot.scrollItem;
    slot.isDisplay = false;
    slot.scrollItem = null;
    if (!row || row.ending) return;
    row.removeFromParent();
    this.nodePools.free(slot.itemUUID, row);
  }

  /** Slots in sight get their rows, others lose them, when this frame is laid out. */
  ask(): void {
    arrangement.add(this.#watch);
  }

  /** For the layout alone. */
  refresh(): void {
    const { content, node: view } = this.scrollView;
    let [x, y] = [0, 0];
    for (let node: Node | null = content; node && node !== view; node = node.parent) {
      x += node.x;
      y += node.y;
    }
    const left = -view.anchorX * view.width - x;
    const bottom = -view.anchorY * view.height - y;
    const right = left + view.width;
    const top = bottom + view.height;
    const coming: XScrollContainer[] = [];
    let hasEnded = false;
    for (const slot of this.#slots) {
      const { node, hw, hh } = slot;
      if (node.parent !== content) {
        hasEnded = true;
        continue;
      }
      const isSeen =
        node.x + hw >= left && node.x - hw <= right && node.y + hh >= bottom && node.y - hh <= top;
      if (isSeen === slot.isDisplay) continue;
      // First all that goes, so that its rows serve what comes.
      if (isSeen) coming.push(slot);
      else this.#leave(slot);
    }
    for (const slot of coming) this.#enter(slot);
    if (hasEnded) this.#slots = this.#slots.filter(({ node }) => node.parent === content);
  }

  #enter(slot: XScrollContainer): void {
    const row = this.createItem(slot.itemUUID);
    if (!row) return;
    slot.isDisplay = true;
    slot.scrollItem = row;
    slot.node.addChild(row);
    if (slot.initCallback) guarded('row', slot.initCallback, slot);
  }

  #leave(slot: XScrollContainer): void {
    if (slot.lossCallback) guarded('row', slot.lossCallback, slot);
    this.freeItem(slot);
  }
}

/** Lets a list take part in the layout of its node. */
class ListWatch extends Component implements Arranged {
  #list: XScrollView | null = null;

  get followsParent(): boolean {
    return false;
  }

  follow(list: XScrollView): void {
    this.#list = list;
    this.node.on('scrolling', list.ask, list);
  }

  arrange(): void {
    this.#list?.refresh();
  }

  override onEnable(): void {
    arrangement.add(this);
  }

  override reshaped(what: Reshaped): void {
    if (what === 'node') arrangement.add(this);
  }

  override dispose(): void {
    this.#list?.destroy();
  }
}
