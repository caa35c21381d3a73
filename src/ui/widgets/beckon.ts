import { Component } from '#engine/component';

/** Seconds from bright to bright, and what is left in between. */
const ROUND = 1.2;
const DARKEST = 70;

/** Draws the eye by growing brighter and weaker. */
export class Beckon extends Component {
  #time = 0;

  override update(dt: number): void {
    this.#time += dt;
    const dark = (1 - Math.cos((2 * Math.PI * this.#time) / ROUND)) / 2;
    this.node.opacity = 255 - dark * (255 - DARKEST);
  }

  override onDisable(): void {
    this.#time = 0;
    this.node.opacity = 255;
  }
}
