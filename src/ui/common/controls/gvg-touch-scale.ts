import { Component } from '#engine/component';
import type { TouchEvent } from '#engine/touch';

/** What a value of 0 counts as when the fingers spread. */
const SMALLEST = 0.05;

/**
 * Two fingers on a scroll view change its zoom value: put it beside the `ScrollView` and let `touchScaleCB` pass the
 * value on to `zoom`, within the scales that suit the map.
 */
export class GvgTouchScale extends Component {
  /** From 0, all that can be seen at once, to 1, as near as can be. */
  currentScale = 1;
  touchScaleCB: ((scale: number) => void) | null = null;

  override onEnable(): void {
    this.node.on('touch-move', this.touchMove);
  }

  override onDisable(): void {
    this.node.off('touch-move', this.touchMove);
  }

  /** Along the direction in which the fingers are further apart. */
  touchMove = ({ touches: [first, second] }: TouchEvent): void => {
    if (!first || !second) return;
    const apart = [first.x - second.x, first.y - second.y] as const;
    const way = [first.dx - second.dx, first.dy - second.dy] as const;
    const axis = Math.abs(apart[0]) > Math.abs(apart[1]) ? 0 : 1;
    if (apart[axis] === 0) return;
    const growth = (apart[axis] + way[axis]) / apart[axis];
    // No factor leads away from 0.
    const from = growth > 1 ? Math.max(SMALLEST, this.currentScale) : this.currentScale;
    this.currentScale = Math.min(1, Math.max(0, growth * from));
    this.touchScaleCB?.(this.currentScale);
  };
}
