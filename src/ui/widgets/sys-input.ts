import { Component } from '#engine/component';
import type { TouchEvent } from '#engine/touch';
import { localTime } from '#startup/clock';
import { playerData } from '#state/player-data';
import { viewManage } from '../views/view-manage';

/** Notes when the player last touched the screen, and lets the touch go on to what lies underneath. */
export class SysInput extends Component {
  override start(): void {
    this.node.on('touch-start', this.#started);
    this.node.on('touch-move', this.#passOn);
    this.node.on('touch-end', this.#passOn);
  }

  override onDestroy(): void {
    this.node.off('touch-start', this.#started);
    this.node.off('touch-move', this.#passOn);
    this.node.off('touch-end', this.#passOn);
  }

  #started = (event: TouchEvent): void => {
    this.#passOn(event);
    viewManage?.errands.touched();
    playerData.lastClickTime = Math.floor(localTime() / 1000);
  };

  #passOn = (event: TouchEvent): void => {
    event.swallow = false;
  };
}
