import type { SpriteFrame } from '../asset';
import { Tinted } from './tinted';

/** `sliced` stretches all but the frame's borders. `filled` cuts off what is beyond `fillAmount`. */
export type SpriteMode = 'simple' | 'sliced' | 'tiled' | 'filled';

/** `radial` goes clockwise from the top. */
export type FillDirection = 'right' | 'left' | 'up' | 'down' | 'radial';

/** A picture as large as its node. */
export class Sprite extends Tinted {
  private shown: SpriteFrame | null = null;
  private drawMode: SpriteMode = 'simple';
  private filled = 1;
  private direction: FillDirection = 'right';
  private look = '';
  /** Takes the frame's size each time a frame is set. */
  fitsFrame = false;

  get frame(): SpriteFrame | null {
    return this.shown;
  }
  set frame(frame: SpriteFrame | null) {
    if (frame === this.shown) return;
    frame?.addRef();
    this.shown?.decRef();
    this.shown = frame;
    if (frame && this.fitsFrame) this.node.setSize(frame.width, frame.height);
    this.looksDifferent();
  }

  get mode(): SpriteMode {
    return this.drawMode;
  }
  set mode(mode: SpriteMode) {
    if (mode === this.drawMode) return;
    this.drawMode = mode;
    this.looksDifferent();
  }

  /** 0 to 1. A sliced picture is shorter by it, with whole borders. */
  get fillAmount(): number {
    return this.filled;
  }
  set fillAmount(amount: number) {
    const filled = Math.min(1, Math.max(0, amount));
    if (filled === this.filled) return;
    this.filled = filled;
    this.looksDifferent();
  }

  /** How `fillAmount` grows. */
  get fillDirection(): FillDirection {
    return this.direction;
  }
  set fillDirection(direction: FillDirection) {
    if (direction === this.direction) return;
    this.direction = direction;
    this.looksDifferent();
  }

  /** Name of a special way to draw the picture, such as "sweep" for a passing light; "" for none. */
  get material(): string {
    return this.look;
  }
  set material(material: string) {
    if (material === this.look) return;
    this.look = material;
    this.looksDifferent();
  }

  override copied(): void {
    this.shown?.addRef();
  }

  override dispose(): void {
    this.frame = null;
  }
}
