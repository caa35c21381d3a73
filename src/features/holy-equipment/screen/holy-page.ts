import { Component } from '#engine/component';
import type { ScrollView } from '#engine/ui/scroll-view';

/** A tab of the holy-equipment screen; it works on the position that is chosen there. */
export abstract class HolyPage extends Component {
  position = 0;

  protected abstract get list(): ScrollView;

  /** Another position has other pieces, from the first one on. */
  open(position: number): void {
    const isOther = position !== this.position;
    this.position = position;
    this.refresh();
    if (isOther) this.list.scrollToTop();
  }

  /** Shows the chosen position as it is now. What the player has chosen there stays. */
  abstract refresh(): void;
}
