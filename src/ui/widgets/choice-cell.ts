/*
 * A press starts a timer of one second, and letting go stops it. If the timer runs out first, the
 * item is explained and a flag goes up that makes the click handler given to `PropItem` ignore the
 * click of that same press. The flag outlasts the release and falls only with the next press.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { audioManage } from '#state/audio-manage';
import type { ItemEntry } from './item-info';
import { PropItem, type PropRecord } from './prop-item';

/** Seconds. */
const LONG = 1;

/** An item among others to choose from: a tap chooses it, a long press only explains it. */
export class ChoiceCell extends Component {
  item = ref(PropItem);
  #hasExplained = false;

  init(item: PropRecord | ItemEntry, isChosen: boolean, chosen: () => void): void {
    this.item.setData(item);
    this.item.setGetIcon(isChosen);
    this.item.setClickHandler(() => {
      if (!this.#hasExplained) chosen();
    });
  }

  override onEnable(): void {
    const { node } = this.item;
    node.on('touch-start', this.#press);
    node.on('touch-end', this.#release);
    node.on('touch-cancel', this.#release);
  }

  override onDisable(): void {
    const { node } = this.item;
    node.off('touch-start', this.#press);
    node.off('touch-end', this.#release);
    node.off('touch-cancel', this.#release);
    // No touch-end is heard any more, so a press still held is ended here.
    this.#release();
  }

  #press = (): void => {
    void audioManage.playOneShot('sound/sound_1');
    this.#hasExplained = false;
    this.scheduleOnce(this.#explain, LONG);
  };

  #release = (): void => this.unschedule(this.#explain);

  #explain = (): void => {
    this.#hasExplained = true;
    this.item.showPropInfo();
  };
}
