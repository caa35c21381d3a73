import { Component, type Reshaped } from '#engine/component';
import { Widget } from '#engine/ui/widget';

/** What a window leaves free above and below, for the plate with its title. */
const MARGIN = 50;

/**
 * Windows are in the middle of the screen. Once the player has touched one, its upper edge stays where it is when its
 * height changes, as far as the screen has room: otherwise tabs would slip away from under his finger.
 */
export class KeepsTop extends Component {
  /** Of the upper edge, above the middle of the screen. */
  #top: number | null = null;

  override onEnable(): void {
    this.#top = null;
    this.#place();
    this.node.on('touch-first', this.#hold);
  }

  override onDisable(): void {
    this.node.off('touch-first', this.#hold);
  }

  override reshaped(what: Reshaped): void {
    if (what !== 'children') this.#place();
  }

  #hold = (): void => {
    const widget = this.getComponent(Widget);
    this.#top ??= (widget?.centerY ?? 0) + this.node.height / 2;
  };

  #place(): void {
    const { node } = this;
    const widget = this.getComponent(Widget);
    // A window with a place of its own stays there.
    if (!widget || widget.centerY === null || !node.parent) return;
    const room = Math.max(0, (node.parent.height - node.height) / 2 - MARGIN);
    const offset = this.#top === null ? 0 : this.#top - node.height / 2;
    widget.centerY = Math.min(room, Math.max(-room, offset));
  }
}
