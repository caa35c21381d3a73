import { Component } from '#engine/component';
import { ScrollView } from '#engine/ui/scroll-view';
import type { Slider } from '#engine/ui/slider';
import type { Rect, Vec2 } from '#engine/vec3';
import { GvgTouchScale } from '../common/controls/gvg-touch-scale';

/**
 * Lets the player move about a map and zoom it, with two fingers or a slider: `<scroll sideways="both" component="ZoomMap
 * GvgTouchScale">`. Zoomed out (0) the map is as small as `smallest` says, zoomed in (1) as large as it is drawn.
 */
export class ZoomMap extends Component {
  slider: Slider | null = null;
  smallest = 0.5;
  /** Hears of each change that the player makes with his fingers. */
  zoomed: ((progress: number) => void) | null = null;

  get #scroll(): ScrollView {
    return this.getComponent(ScrollView)!;
  }

  get #pinch(): GvgTouchScale {
    return this.getComponent(GvgTouchScale)!;
  }

  override onLoad(): void {
    this.#pinch.touchScaleCB = progress => {
      this.progress = progress;
      this.zoomed?.(progress);
    };
  }

  /** From 0, all that can be seen at once, to 1, as near as can be. */
  get progress(): number {
    return this.#pinch.currentScale;
  }
  set progress(progress: number) {
    this.#pinch.currentScale = progress;
    if (this.slider) this.slider.progress = progress;
    this.#scroll.zoom(this.smallest + (1 - this.smallest) * progress);
  }

  get scale(): number {
    return this.#scroll.content.scaleX;
  }

  /** Brings a place to the middle, as far as the edges allow. It counts from the map's upper left corner, y downwards. */
  lookAt({ x, y }: Readonly<Vec2>, seconds = 0.2): void {
    const { scale } = this;
    const { width, height } = this.#scroll.node;
    this.#scroll.scrollToOffset({ x: x * scale - width / 2, y: y * scale - height / 2 }, seconds);
  }

  /** What of the screen shows the map. */
  get window(): Rect {
    return this.#scroll.node.worldBox;
  }
}
