import type { Vec2 } from '../vec3';
import { Visual } from './visual';

export type MaskShape = 'rect' | 'ellipse';

/** Cuts the picture and the touches of the node's children to the node's area, or to what lies outside it. */
export class Mask extends Visual {
  private form: MaskShape = 'rect';
  private isInverted = false;
  private border = 0;

  get shape(): MaskShape {
    return this.form;
  }
  set shape(shape: MaskShape) {
    this.form = shape;
    this.looksDifferent();
  }

  /** The children show outside the area: a hole in what they draw. */
  get inverted(): boolean {
    return this.isInverted;
  }
  set inverted(inverted: boolean) {
    this.isInverted = inverted;
    this.looksDifferent();
  }

  /** Units around the area in which children still show: dots stand out over the corners of what they mark. */
  get margin(): number {
    return this.border;
  }
  set margin(margin: number) {
    this.border = margin;
    this.looksDifferent();
  }

  /** Whether children can be seen and touched at a point of the root's space. */
  shows(point: Readonly<Vec2>): boolean {
    return this.#covers(point) !== this.isInverted;
  }

  #covers(point: Readonly<Vec2>): boolean {
    const { node } = this;
    if (this.form === 'rect' || !node.contains(point)) return node.contains(point);
    const { x, y } = node.fromWorld(point);
    const right = x / node.width + node.anchorX - 0.5;
    const up = y / node.height + node.anchorY - 0.5;
    return right * right + up * up <= 0.25;
  }
}
