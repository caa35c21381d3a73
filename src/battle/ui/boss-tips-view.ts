import { Component } from '#engine/component';

/** Seconds. */
const STAYS = 2;

/** Warns of a boss. */
export class BossTipsView extends Component {
  /** The warning is over. */
  closeCallback: (() => void) | null = null;

  initState(isShown: boolean): void {
    this.node.active = isShown;
  }

  /** Each call has its own end. */
  showBossTips(): void {
    this.initState(true);
    this.scheduleOnce(() => this.onHide(), STAYS);
  }

  onHide(): void {
    this.initState(false);
    this.closeCallback?.();
  }
}
