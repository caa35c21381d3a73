import { Component } from '../component';

const ignore = () => {};

/** Keeps all touches on its node from what lies underneath. */
export class TouchBlocker extends Component {
  override onEnable(): void {
    this.node.on('touch-start', ignore, this);
  }

  override onDisable(): void {
    this.node.off('touch-start', ignore, this);
  }
}
