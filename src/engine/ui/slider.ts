import type { ClickBinding } from '../click-binding';
import { Component } from '../component';
import { Node } from '../node';
import { ref } from '../refs';
import type { TouchEvent } from '../touch';

declare module '../node' {
  interface NodeEvents {
    /** The player has moved the handle. */
    slide: [progress: number];
  }
}

/** A handle on a track as long as the node; turn the node for another direction. */
export class Slider extends Component {
  /** A child of the slider's node. */
  handle = ref(Node);
  /** Run with the slider while the player moves the handle; setting `progress` from code runs nothing. */
  slides: ClickBinding[] = [];
  private value = 0;

  /** 0 to 1. */
  get progress(): number {
    return this.value;
  }
  set progress(progress: number) {
    this.value = Math.min(1, Math.max(0, progress || 0));
    this.#placeHandle();
  }

  override onLoad(): void {
    this.#placeHandle();
  }

  override onEnable(): void {
    this.node.on('touch-start', this.#drag);
    this.node.on('touch-move', this.#drag);
  }

  override onDisable(): void {
    this.node.off('touch-start', this.#drag);
    this.node.off('touch-move', this.#drag);
  }

  override reshaped(): void {
    if (this.life.loaded) this.#placeHandle();
  }

  #placeHandle(): void {
    this.handle.x = (this.value - this.node.anchorX) * this.node.width;
  }

  #drag = (event: TouchEvent): void => {
    const { node } = this;
    if (node.width === 0) return;
    const before = this.value;
    this.progress = event.placeIn(node).x / node.width + node.anchorX;
    if (this.value === before) return;
    for (const slide of [...this.slides]) slide.run(this);
    node.emit('slide', this.value);
  };
}
