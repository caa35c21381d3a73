import { Component, type Reshaped } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { hasEntryDot, showEntryDot } from './entry-dot';

/** The place of one entry. */
const CELL = { width: 88, height: 88 };

/** More never show as long as the rail is folded, the button for the others included. */
const MOST = 6;

/** Seconds after which an unfolded rail folds by itself. */
const PATIENCE = 10;

/**
 * Entries at the side of the screen, from its edge inwards and each column from the top. When there are too many, the
 * last wait in an extension.
 */
export class EntryRail extends Component {
  side: string = 'left';
  /** Both hold entries and fill the rail; `priority` of an entry is its rank. */
  first = ref(Node);
  extension = ref(Node);
  openBtn = ref(Node);
  hideBtn = ref(Node);
  #isStale = true;
  #isPlacing = false;
  #patience = 0;

  override onLoad(): void {
    for (const [index, entry] of this.entries.entries()) entry.priority ||= index;
    this.extension.active = false;
    for (const part of [this.first, this.extension]) part.on('children-changed', this.#outdate, this);
    this.schedule(this.updateExEnterRedPoint, 0.5);
  }

  override reshaped(what: Reshaped): void {
    if (what === 'node') this.#isStale = true;
  }

  override update(dt: number): void {
    if (!this.extension.active) return;
    this.#patience -= dt;
    if (this.#patience <= 0) this.unfold(false);
  }

  override lateUpdate(): void {
    if (this.#isStale) this.#place();
  }

  get entries(): Node[] {
    const all = [...this.first.children, ...this.extension.children];
    return all.filter(node => node !== this.openBtn && node !== this.hideBtn);
  }

  addEntry(entry: Node, rank: number): void {
    entry.priority = rank;
    this.first.addChild(entry);
  }

  onclickBotton(_event: unknown, code: string): void {
    this.unfold(code === '1');
  }

  unfold(isOpen: boolean): void {
    this.extension.active = isOpen;
    this.resetCloseExEnterTimer();
    this.#isStale = true;
  }

  resetCloseExEnterTimer(): void {
    this.#patience = PATIENCE;
  }

  /** The button tells of what waits behind it. */
  updateExEnterRedPoint = (): void => {
    const isRed = this.extension.children.some(entry => entry.active && hasEntryDot(entry));
    showEntryDot(this.openBtn, isRed);
  };

  #outdate = (): void => {
    if (!this.#isPlacing) this.#isStale = true;
  };

  #place(): void {
    this.#isPlacing = true;
    this.#isStale = false;
    const shown = this.entries.filter(({ active }) => active).sort((a, b) => a.priority - b.priority);
    // One column, so that the middle of the screen stays free.
    const room = Math.min(MOST, this.#rows);
    const isFull = shown.length > room;
    const isOpen = isFull && this.extension.active;
    const places = isFull ? room - 1 : room;
    for (const [index, entry] of shown.entries()) {
      const part = index < places ? this.first : this.extension;
      if (entry.parent !== part) part.addChild(entry);
      // The last place of the folded rail is that of the button.
      this.#putAt(entry, index < places ? index : index + 1);
    }
    this.extension.active = isOpen;
    this.openBtn.active = isFull && !isOpen;
    this.hideBtn.active = isOpen;
    for (const button of [this.openBtn, this.hideBtn]) this.#putAt(button, places);
    this.#isPlacing = false;
  }

  get #rows(): number {
    return Math.max(1, Math.floor(this.node.height / CELL.height));
  }

  #putAt(entry: Node, index: number): void {
    const { width, height, anchorX, anchorY } = this.node;
    const rows = this.#rows;
    const across = (Math.floor(index / rows) + 0.5) * CELL.width;
    const x = this.side === 'left' ? across : width - across;
    const top = height - (index % rows) * CELL.height;
    entry.setPosition(x - anchorX * width, top - (1 - entry.anchorY) * entry.height - anchorY * height);
  }
}

/** The fixed entries. The list of running activities takes its place and adds theirs. */
export class SideList extends EntryRail {
  /** Asks the server what runs. */
  async requestActivityList(): Promise<void> {}

  controlHVStayEnter(entry: Node, isShown: boolean): void {
    entry.active = isShown;
  }

  closeActivity(_activityId: number, _entry: Node | null): void {}

  taskUpdate(): void {}
}
