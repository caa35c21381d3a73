import { Component } from '#engine/component';

/** Of the usual size; the picture then ends where the word begins. */
const SMALL = 0.68;
const RAISED = 10;

/** A word below the picture of an entry, which is smaller as long as that shows. */
export class EntryNote extends Component {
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

/** The time that an entry has left. */
export class EntryCountdown extends EntryNote {}
