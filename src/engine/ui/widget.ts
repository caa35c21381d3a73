import { Component, type Reshaped } from '../component';
import { type Arranged, arrangement } from './arrange';

type Pin = number | null;

/**
 * Pins its node to edges or to the middle of the parent, on a root to those of the screen. Between two opposite edges
 * the node is stretched. It moves the node when sizes or pins change, and leaves it alone otherwise.
 */
export class Widget extends Component implements Arranged {
  private pins: Record<'left' | 'right' | 'top' | 'bottom' | 'centerX' | 'centerY', Pin> = {
    left: null,
    right: null,
    top: null,
    bottom: null,
    centerX: null,
    centerY: null,
  };
  #stale = true;
  #busy = false;

  get followsParent(): boolean {
    return true;
  }

  /** Distances from the parent's edges, inward; null where the edge is free. */
  get left(): Pin {
    return this.pins.left;
  }
  set left(margin: Pin) {
    this.#pin('left', margin);
  }
  get right(): Pin {
    return this.pins.right;
  }
  set right(margin: Pin) {
    this.#pin('right', margin);
  }
  get top(): Pin {
    return this.pins.top;
  }
  set top(margin: Pin) {
    this.#pin('top', margin);
  }
  get bottom(): Pin {
    return this.pins.bottom;
  }
  set bottom(margin: Pin) {
    this.#pin('bottom', margin);
  }

  /** Distances of the middles, right and up. */
  get centerX(): Pin {
    return this.pins.centerX;
  }
  set centerX(offset: Pin) {
    this.#pin('centerX', offset);
  }
  get centerY(): Pin {
    return this.pins.centerY;
  }
  set centerY(offset: Pin) {
    this.#pin('centerY', offset);
  }

  get pinsX(): boolean {
    return this.pins.left !== null || this.pins.right !== null || this.pins.centerX !== null;
  }

  get pinsY(): boolean {
    return this.pins.top !== null || this.pins.bottom !== null || this.pins.centerY !== null;
  }

  /** Also after the node has been moved or scaled, which the widget does not watch. */
  updateAlignment(): void {
    this.#stale = true;
    this.arrange();
  }

  /** At once, so that the code that attached the node finds it in place. */
  override onEnable(): void {
    this.updateAlignment();
  }

  override reshaped(what: Reshaped): void {
    if (what !== 'children') this.#outdate();
  }

  arrange(): void {
    const { node, pins } = this;
    const { parent } = node;
    if (!this.#stale || !parent) return;
    this.#stale = false;
    this.#busy = true;
    const x = align(pins.left, pins.right, pins.centerX, {
      room: parent.width,
      origin: parent.anchorX,
      size: node.width,
      anchor: node.anchorX,
      scale: Math.abs(node.scaleX),
    });
    const y = align(pins.bottom, pins.top, pins.centerY, {
      room: parent.height,
      origin: parent.anchorY,
      size: node.height,
      anchor: node.anchorY,
      scale: Math.abs(node.scaleY),
    });
    node.setSize(x.size, y.size);
    node.setPosition(x.place ?? node.x, y.place ?? node.y);
    this.#busy = false;
  }

  #pin(side: keyof typeof this.pins, pin: Pin): void {
    if (pin === this.pins[side]) return;
    this.pins[side] = pin;
    this.#outdate();
  }

  #outdate(): void {
    if (this.#busy) return;
    this.#stale = true;
    arrangement.add(this);
  }
}

/** Lengths along one direction: the parent's with the share before its origin, and the node's own. */
interface Span {
  room: number;
  origin: number;
  size: number;
  anchor: number;
  scale: number;
}

function align(low: Pin, high: Pin, center: Pin, span: Span): { size: number; place: number | null } {
  const { room, origin, anchor, scale } = span;
  const stretched = low !== null && high !== null && scale > 0;
  const size = stretched ? Math.max(0, room - low - high) / scale : span.size;
  const length = size * scale;
  let start: number | null = null;
  if (low !== null) start = low;
  else if (high !== null) start = room - high - length;
  else if (center !== null) start = (room - length) / 2 + center;
  return { size, place: start === null ? null : start - origin * room + anchor * length };
}
