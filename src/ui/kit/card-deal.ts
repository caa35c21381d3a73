import { Component } from '#engine/component';
import { audioManage } from '#state/audio-manage';
import { PrizeCard } from './prize-card';

/** Seconds from one card to the next. */
const PACE = 0.16;

/** Cards on a table, which lie face down and turn over one after the other. */
export class CardDeal extends Component {
  #left: PrizeCard[] = [];
  #done: () => void = () => {};

  /** Lays all cards face down first; the promise ends when the last one has begun to turn. */
  turn(): Promise<void> {
    this.finish();
    this.#left = this.node.getComponentsInChildren(PrizeCard).filter(({ node }) => node.activeInScene);
    for (const card of this.#left) card.closed = true;
    return new Promise(done => {
      this.#done = done;
      this.schedule(this.#next, PACE);
    });
  }

  /** For players in a hurry: shows all that is left at once. */
  finish(): void {
    for (const card of this.#left) card.closed = false;
    this.#left = [];
    this.#end();
  }

  override onDestroy(): void {
    this.#end();
  }

  #next = (): void => {
    this.#left.shift()?.turn();
    void audioManage.playOneShot('sound/sound_1');
    if (this.#left.length === 0) this.#end();
  };

  #end(): void {
    this.unschedule(this.#next);
    const done = this.#done;
    this.#done = () => {};
    done();
  }
}
