import { Component, type Reshaped } from '#engine/component';

/** Makes a field of a fixed size smaller where its parent is lower. Figures on it still move in its own units. */
export class FitsHeight extends Component {
  override onLoad(): void {
    this.reshaped('parent');
  }

  override reshaped(what: Reshaped): void {
    const { node } = this;
    if (what !== 'parent' || !node.parent) return;
    const room = node.parent.height / node.height;
    if (room > 0) node.setScale(Math.min(1, room));
  }
}
