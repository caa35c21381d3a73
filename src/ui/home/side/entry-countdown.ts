import { Component } from '#engine/component';

/** Side of a picture, and what is left of it in an entry that is no higher than others. */
const PICTURE = 56;
const SMALL = 38;
/** Above the middle of where a picture stands: there the word begins. */
const FOOT = -9;

/** A word below the picture of an entry, which is smaller as long as that shows. */
export class EntryNote extends Component {
  #room = 0;

  override onEnable(): void {
    this.#fit();
  }

  override onDisable(): void {
    this.#place(PICTURE, 0);
  }

  /** Free height above the entry, for its picture. */
  giveRoom(room: number): void {
    if (this.#room === room) return;
    this.#room = room;
    if (this.node.activeInScene) this.#fit();
  }

  #fit(): void {
    const side = Math.min(PICTURE, SMALL + this.#room);
    this.#place(side, FOOT + side / 2);
  }

  #place(side: number, y: number): void {
    const icon = this.node.parent?.child('icon');
    icon?.setScale(side / PICTURE, side / PICTURE);
    icon?.setPosition(icon.x, y);
  }
}

/** The time that an entry has left. */
export class EntryCountdown extends EntryNote {}
