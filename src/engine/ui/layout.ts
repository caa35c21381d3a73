import { Component, type Reshaped } from '../component';
import type { Node } from '../node';
import { type Arranged, arrangement, arrangeNow } from './arrange';
import type { TextAlign, TextValign } from './label';
import { Widget } from './widget';

/** What follows the children: a length, both, or (`container`) that of the row or column, a grid's height. */
export type LayoutResize = 'none' | 'container' | 'width' | 'height' | 'both';

interface Line {
  children: Node[];
  width: number;
  height: number;
}

/**
 * Places the active children of its node one after another, from the left and from the top. Their scale does not
 * count, so that a child may be animated; directions in which a child has pins of its own are left to it. Settings
 * changed while the layout is shown need `updateLayout`.
 */
export class Layout extends Component implements Arranged {
  type: 'row' | 'column' | 'grid' = 'column';
  spacingX = 0;
  spacingY = 0;
  /** Room between the node's edges and the children; a pair is that at the sides and that above and below. */
  padding: number | [x: number, y: number] = 0;
  /** Where children lie that have room to spare. */
  align: TextAlign = 'center';
  valign: TextValign = 'middle';
  resize: LayoutResize = 'none';
  /** Of a grid; 0 for as many as the width holds. */
  columns = 0;
  /** Children that share what room the others leave in the row or column. */
  growing: Node[] = [];
  #stale = true;
  #busy = false;

  get followsParent(): boolean {
    return false;
  }

  /** Places the children at once, and before that what they hold. */
  updateLayout(): void {
    this.#stale = true;
    arrangeNow(this.node);
  }

  override onEnable(): void {
    arrangement.add(this);
  }

  override reshaped(what: Reshaped): void {
    if (what === 'parent' || this.#busy) return;
    this.#stale = true;
    arrangement.add(this);
  }

  arrange(): void {
    if (!this.#stale) return;
    this.#stale = false;
    this.#busy = true;
    const [padX, padY] = typeof this.padding === 'number' ? [this.padding, this.padding] : this.padding;
    if (this.growing.length > 0) this.#grow(padX, padY);
    const lines = this.#lines(this.node.width - 2 * padX);
    const width = Math.max(0, ...lines.map(line => line.width));
    const height = lines.reduce((sum, line) => sum + line.height + this.spacingY, -this.spacingY);
    this.#resizeNode(width + 2 * padX, Math.max(0, height) + 2 * padY);
    this.#place(lines, width, height, padX, padY);
    this.#busy = false;
  }

  #grow(padX: number, padY: number): void {
    const isRow = this.type === 'row';
    const length = isRow ? 'width' : 'height';
    const children = this.node.children.filter(child => child.active && !this.#isPinned(child));
    const growing = children.filter(child => this.growing.includes(child));
    const spacing = (isRow ? this.spacingX : this.spacingY) * (children.length - 1);
    let room = this.node[length] - 2 * (isRow ? padX : padY) - spacing;
    for (const child of children) if (!growing.includes(child)) room -= child[length];
    for (const child of growing) child[length] = Math.max(0, room / growing.length);
  }

  #lines(room: number): Line[] {
    const lines: Line[] = [];
    let line: Line | null = null;
    for (const child of this.node.children) {
      if (!child.active || this.#isPinned(child)) continue;
      if (!line || this.#isFull(line, child, room)) {
        line = { children: [], width: -this.spacingX, height: 0 };
        lines.push(line);
      }
      line.children.push(child);
      line.width += child.width + this.spacingX;
      line.height = Math.max(line.height, child.height);
    }
    return lines;
  }

  #isPinned(child: Node): boolean {
    const widget = child.getComponent(Widget);
    if (!widget?.enabled) return false;
    if (this.type === 'row') return widget.pinsX;
    if (this.type === 'column') return widget.pinsY;
    return widget.pinsX || widget.pinsY;
  }

  #isFull(line: Line, next: Node, room: number): boolean {
    if (this.type !== 'grid') return this.type === 'column';
    if (this.columns > 0) return line.children.length >= this.columns;
    return line.width + this.spacingX + next.width > room + 0.01;
  }

  #resizeNode(width: number, height: number): void {
    const { node, type } = this;
    const along = type === 'row' ? 'width' : 'height';
    const resize = this.resize === 'container' ? along : this.resize;
    node.setSize(
      resize === 'width' || resize === 'both' ? width : node.width,
      resize === 'height' || resize === 'both' ? height : node.height,
    );
  }

  #place(lines: readonly Line[], width: number, height: number, padX: number, padY: number): void {
    const { node, spacingX, spacingY } = this;
    const before = { left: 0, center: 0.5, right: 1 }[this.align];
    const above = { top: 0, middle: 0.5, bottom: 1 }[this.valign];
    const left = -node.anchorX * node.width + padX;
    const roomX = node.width - 2 * padX;
    let top = (1 - node.anchorY) * node.height - padY - (node.height - 2 * padY - height) * above;
    for (const line of lines) {
      // The last row of a grid begins where the others do.
      let x = left + (roomX - (this.type === 'grid' ? width : line.width)) * before;
      for (const child of line.children) {
        const widget = child.getComponent(Widget);
        const y = top - (line.height - child.height) * above - (1 - child.anchorY) * child.height;
        child.setPosition(
          widget?.enabled && widget.pinsX ? child.x : x + child.anchorX * child.width,
          widget?.enabled && widget.pinsY ? child.y : y,
        );
        x += child.width + spacingX;
      }
      top -= line.height + spacingY;
    }
  }
}
