import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';

const STEP = 0.1;

/** Lets a window spring a little when it appears. */
export class WinPopUp extends Component {
  /** Scale at rest, while the node springs: it may be opened again meanwhile. */
  #rest: number | null = null;

  override onEnable(): void {
    stopTweens(this);
    const rest = this.#rest ?? this.node.scaleX;
    this.#rest = rest;
    const swing = (from: number, to: number) => (share: number) => {
      const scale = rest * (from + (to - from) * share);
      this.node.setScale(scale, scale, scale);
    };
    tween(this)
      .during(STEP, swing(1, 1.05))
      .during(STEP, swing(1.05, 0.95))
      .during(STEP, swing(0.95, 1))
      .call(() => {
        this.#rest = null;
      })
      .start();
  }
}
