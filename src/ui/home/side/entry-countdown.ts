import { Component } from '#engine/component';

/** Of the usual size; the picture then ends where the time begins. */
const SMALL = 0.68;
const RAISED = 10;

/** The time that an entry has left stands below its picture, which is smaller as long as that shows. */
export class EntryCountdown extends Component {
  override onEnable(): void {
    this.#fit(SMALL, RAISED);
  }

  override onDisable(): void {
    this.#fit(1, 0);
  }

  #fit(scale: number, y: number): void {
    const icon = this.node.parent?.child('icon');
    icon?.setScale(scale, scale);
    icon?.setPosition(icon.x, y);
  }
}
