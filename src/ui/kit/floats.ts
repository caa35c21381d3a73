import { Component } from '#engine/component';

/** Lets its node hover: it rises and sinks, as what lies in light does. */
export class Floats extends Component {
  /** Design units up and down from its place. */
  height = 8;
  /** Seconds up and down again. */
  time = 2.4;
  #age = 0;
  #risen = 0;

  override update(dt: number): void {
    this.#age += dt;
    const risen = this.height * Math.sin((this.#age / this.time) * 2 * Math.PI);
    // Relative, so that other code can place the node anew meanwhile.
    this.node.y += risen - this.#risen;
    this.#risen = risen;
  }
}
