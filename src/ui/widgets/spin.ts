import { Component } from '#engine/component';

/** Turns its node for as long as it is there. */
export class Spin extends Component {
  /** Degrees a second, counter-clockwise. */
  speed = -300;

  override update(dt: number): void {
    this.node.angle += this.speed * dt;
  }
}
