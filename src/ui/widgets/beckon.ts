import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';

/** Draws the eye by growing brighter and weaker. */
export class Beckon extends Component {
  override start(): void {
    tween(this.node)
      .to(0.6, { opacity: 70 }, 'sineInOut')
      .to(0.6, { opacity: 255 }, 'sineInOut')
      .repeatForever()
      .start();
  }
}
