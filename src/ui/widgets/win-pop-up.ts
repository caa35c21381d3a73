/*
 * Swings a node's scale to 1.05, to 0.95 and back to 1 times its resting value whenever it is
 * enabled. Inside a `ViewObject` this waits until that view is seen.
 */
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { ViewObject } from '../views/view-object';

const STEP = 0.1;

/** Lets a window spring a little when it appears. */
export class WinPopUp extends Component {
  /** Scale at rest, while the node springs: it may be opened again meanwhile. */
  #rest: number | null = null;

  override onEnable(): void {
    const view = viewAround(this.node);
    if (view) view.whenSeen(this.#spring);
    else this.#spring();
  }

  #spring = (): void => {
    // The view may be seen only after this window was closed again.
    if (!this.node.activeInScene) return;
    stopTweens(this);
    // A spring cut short leaves the node between scales, so the kept value goes first; reading 2.1
    // instead of 2 would let the window grow with each reopening.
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
  };
}

function viewAround(node: Node | null): ViewObject | null {
  return node && (node.getComponent(ViewObject) ?? viewAround(node.parent));
}
