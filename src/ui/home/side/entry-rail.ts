import { Component, type Reshaped } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { EntryNote } from './entry-countdown';
import { hasEntryDot, showEntryDot } from './entry-dot';

/** The place of one entry, in the rail and in the drawer. */
const CELL = { width: 88, height: 88 };
/** Entries move so close together on low screens, to make room for another one; two lines of text still fit in. */
const CLOSEST = 86;
/** High screens leave room for a word below a picture of full size. */
const WIDEST = 106;
const DRAWER = { columns: 4, width: 100, height: 100, padding: 14 };

/** Seconds after which an open drawer closes by itself. */
const PATIENCE = 10;

/** Seconds after which the entries show, though not all answers have come. */
const ARRIVAL = 4;
/** Seconds in which they get their dots, once all is known. */
const SETTLED = 0.3;

/** The drawers of both sides would lie over each other. */
let unfolded: EntryRail | null = null;

/** The rank of an entry, where that is not its place in the markup. Below 0 it always shows. */
export class EntryRank extends Component {
  rank = 0;
}

/**
 * Entries at the side of the screen, one below the other. When there are too many, those show outside that always do and
 * those with news; the others wait in a drawer. Which ones show changes only while they are out of sight, as at the
 * start and while another screen covers this one, so that nothing moves under the player's finger.
 */
export class EntryRail extends Component {
  side: string = 'left';
  /** More never show outside, the button for the others included. */
  most = 6;
  /** What has news shows outside before the others. */
  newsFirst = true;
  /** Both hold entries and fill the rail; `priority` of an entry is its rank. */
  first = ref(Node);
  extension = ref(Node);
  /** What the entries of the drawer lie on. */
  ground = ref(Node);
  openBtn = ref(Node);
  hideBtn = ref(Node);
  #outside: ReadonlySet<Node> = new Set();
  /** What a guide points at, until the screen has been covered. */
  #called: Node | null = null;
  #isStale = true;
  #isPlacing = false;
  #patience = 0;

  override onLoad(): void {
    for (const [index, entry] of this.entries.entries())
      entry.priority ||= entry.getComponent(EntryRank)?.rank ?? index;
    this.extension.active = false;
    for (const part of [this.first, this.extension]) part.on('children-changed', this.#outdate, this);
    this.schedule(this.updateExEnterRedPoint, 0.5);
    this.node.opacity = 0;
    this.scheduleOnce(this.#appear, ARRIVAL);
  }

  /** All entries have come. */
  appear(): void {
    this.scheduleOnce(this.#appear, SETTLED);
  }

  #appear = (): void => {
    if (this.node.opacity > 0) return;
    this.updateExEnterRedPoint();
    tween(this.node).to(0.2, { opacity: 255 }).start();
  };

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
    if (isOpen) {
      if (unfolded !== this && unfolded?.valid) unfolded.unfold(false);
      unfolded = this;
    }
    this.extension.active = isOpen;
    this.resetCloseExEnterTimer();
    this.#isStale = true;
  }

  resetCloseExEnterTimer(): void {
    this.#patience = PATIENCE;
  }

  /** From the drawer, which closes by itself. */
  callOut(entry: Node): void {
    if (entry.parent !== this.extension) return;
    this.#called = entry;
    this.#place();
  }

  /** The button tells of what waits behind it. */
  updateExEnterRedPoint = (): void => {
    const isRed = this.extension.children.some(entry => entry.active && hasEntryDot(entry));
    showEntryDot(this.openBtn, isRed);
    if (!this.#canChange) return;
    if (this.node.opacity > 0) this.#called = null;
    this.#outside = new Set();
    this.#isStale = true;
  };

  get #canChange(): boolean {
    if (this.extension.active) return false;
    for (let node: Node | null = this.node; node; node = node.parent) if (node.opacity === 0) return true;
    return false;
  }

  #outdate = (): void => {
    if (!this.#isPlacing) this.#isStale = true;
  };

  #place(): void {
    this.#isPlacing = true;
    this.#isStale = false;
    const shown = this.entries.filter(({ active }) => active).sort((a, b) => a.priority - b.priority);
    const room = this.#rows;
    const isFull = shown.length > room;
    const isOpen = isFull && this.extension.active;
    this.#outside = new Set(isFull ? this.#foremost(shown).slice(0, room - 1) : shown);
    const outside = shown.filter(entry => this.#outside.has(entry));
    const waiting = shown.filter(entry => !this.#outside.has(entry));
    for (const [index, entry] of outside.entries()) {
      if (entry.parent !== this.first) this.first.addChild(entry);
      this.#putAt(entry, CELL.width / 2, index * this.#distance);
      giveRoom(entry, this.#distance);
    }
    for (const [index, entry] of waiting.entries()) {
      if (entry.parent !== this.extension) this.extension.addChild(entry);
      const { columns, width, height, padding } = DRAWER;
      const across = CELL.width + padding + ((index % columns) + 0.5) * width;
      this.#putAt(entry, across, padding + Math.floor(index / columns) * height);
      giveRoom(entry, height);
    }
    this.extension.active = isOpen;
    this.openBtn.active = isFull && !isOpen;
    this.hideBtn.active = isOpen;
    for (const button of [this.openBtn, this.hideBtn])
      this.#putAt(button, CELL.width / 2, (room - 1) * this.#distance);
    this.#showGround(isOpen ? waiting.length : 0);
    this.#isPlacing = false;
  }

  /** The first of them show. */
  #foremost(entries: readonly Node[]): Node[] {
    const place = (entry: Node): number => {
      if (entry === this.#called) return -1;
      if (entry.priority < 0 || !this.newsFirst) return 0;
      if (this.#outside.has(entry)) return 1;
      return hasEntryDot(entry) ? 2 : 3;
    };
    return [...entries].sort((a, b) => place(a) - place(b) || a.priority - b.priority);
  }

  #showGround(count: number): void {
    const { columns, width, height, padding } = DRAWER;
    this.ground.active = count > 0;
    this.ground.width = Math.min(count, columns) * width + 2 * padding;
    this.ground.height = Math.ceil(count / columns) * height + 2 * padding;
    this.#putAt(this.ground, CELL.width + this.ground.width / 2, 0);
  }

  get #rows(): number {
    return Math.min(this.most, Math.max(1, Math.floor(this.node.height / CLOSEST)));
  }

  get #distance(): number {
    return Math.min(WIDEST, this.node.height / this.#rows);
  }

  /** The middle of its upper edge, from the edge of the screen inwards and from the top. */
  #putAt(entry: Node, across: number, down: number): void {
    const { width, height, anchorX, anchorY } = this.node;
    const x = this.side === 'left' ? across : width - across;
    const y = height - down - (1 - entry.anchorY) * entry.height;
    entry.setPosition(x - anchorX * width, y - anchorY * height);
  }
}

const giveRoom = (entry: Node, height: number): void =>
  entry.getComponentInChildren(EntryNote)?.giveRoom(Math.max(0, height - CELL.height));

/** Whoever is led to an entry finds it on the screen. */
export function callOut(entry: Node | null): void {
  if (entry) for (let at = entry.parent; at; at = at.parent) at.getComponent(EntryRail)?.callOut(entry);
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
