import { Component } from '#engine/component';
import { screen } from '#engine/screen';
import { Widget } from '#engine/ui/widget';
import { CCLog } from '#startup/cc-log';

const ratio = () => screen.visibleHeight / screen.visibleWidth;

/** Notes how high the screen is for its width. `screen` sees to it that high ones show the whole design width. */
export class RPolicy extends Component {
  override onLoad(): void {
    CCLog('fixed', ratio());
  }
}

/** As large as the screen. */
export class NodeFullScene extends Component {
  override onLoad(): void {
    this.node.setSize(screen.visibleWidth, screen.visibleHeight);
  }
}

/** Covers the screen; what is too much on one side lies beyond its edge. */
export class FullScene extends Component {
  override onLoad(): void {
    const { width, height } = this.node;
    const isHigher = ratio() > height / width;
    this.node.setScale(isHigher ? screen.visibleHeight / height : screen.visibleWidth / width);
  }
}

/** Smaller by as much as the screen is narrower or wider than the node. */
export class NodeScale extends Component {
  override onLoad(): void {
    const { node } = this;
    const room = screen.visibleWidth;
    node.setScale(Math.min(room / node.width, node.width / room));
    this.getComponent(Widget)?.updateAlignment();
  }
}

/** Lets its node hang over the lower edge of low screens. */
export class PCWidget extends Component {
  override start(): void {
    const widget = this.getComponent(Widget);
    if (widget) widget.bottom = ratio() < 1.78 ? -30 : 0;
  }
}
