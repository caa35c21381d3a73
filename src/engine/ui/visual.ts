import { Change, markChanged } from '../changes';
import { Component } from '../component';

/**
 * A component that can be seen. It holds plain data; the painter reads them when the node's `look` has changed, by
 * the class it finds. A node carries one visual at most.
 */
export abstract class Visual extends Component {
  override get enabled(): boolean {
    return super.enabled;
  }
  override set enabled(value: boolean) {
    super.enabled = value;
    this.looksDifferent();
  }

  /** To be called by every setter that changes the picture. */
  protected looksDifferent(): void {
    markChanged(this.node, Change.look);
  }
}
