import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { arrangeNow } from '#engine/ui/arrange';
import type { Rect } from '#engine/vec3';
import type { XScrollView } from './x-scroll-view';

/** The place of one entry in a long list. It holds a row only while it can be seen. */
export class XScrollContainer<T = unknown> extends Component {
  /** Names the pool of its rows. */
  itemUUID = '';
  scrollItem: Node | null = null;
  xScrollView!: XScrollView;
  readonly myRect: Rect = { x: 0, y: 0, width: 0, height: 0 };
  isDisplay = false;
  hw = 0;
  hh = 0;
  data!: T;
  /** Sets up all that a row shows, as it may have served another entry before. */
  initCallback: ((slot: XScrollContainer<T>) => void) | null = null;
  /** Runs before the row goes. */
  lossCallback: ((slot: XScrollContainer<T>) => void) | null = null;
  flushCallback: ((slot: XScrollContainer<T>) => void) | null = null;

  initRect(list: XScrollView): void {
    this.xScrollView = list;
    this.#measure();
  }

  /** For rows of different heights. */
  setRect(height: number): void {
    this.node.height = height;
    this.#measure();
    this.updateItem();
  }

  /** As high as the row that has just been filled. */
  fitRow(): void {
    if (!this.scrollItem) return;
    arrangeNow(this.scrollItem);
    this.setRect(this.scrollItem.height);
  }

  /** In world units. */
  getRect(): Rect {
    const { x, y } = this.node.worldPosition;
    this.myRect.x = x - this.hw;
    this.myRect.y = y - this.hh;
    return this.myRect;
  }

  /** Gives the slot its row, or takes it away, once the list has been laid out. */
  updateItem(): void {
    this.xScrollView.ask();
  }

  getItem(): Node | null {
    return this.scrollItem;
  }

  flush(): void {
    if (this.isDisplay) this.flushCallback?.(this);
  }

  #measure(): void {
    const { width, height } = this.node;
    this.hw = width / 2;
    this.hh = height / 2;
    this.myRect.width = width;
    this.myRect.height = height;
  }
}
