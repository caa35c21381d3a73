import type { Vec2 } from '../vec3';
import { Visual } from './visual';

/** An area of one colour, as coloured land on a map. Its edges are not smoothed; draw something over them. */
export class Polygon extends Visual {
  private corners: readonly Readonly<Vec2>[] = [];
  private fill = '#ffffff';

  /** In the space of the node, which needs no size. */
  get points(): readonly Readonly<Vec2>[] {
    return this.corners;
  }
  set points(points: readonly Readonly<Vec2>[]) {
    this.corners = points;
    this.looksDifferent();
  }

  /** "#rrggbb" or "#rrggbbaa". */
  get color(): string {
    return this.fill;
  }
  set color(color: string) {
    this.fill = color;
    this.looksDifferent();
  }
}
